import { t } from '@/core/texts/translations'
import { kilometresOf } from '../steps/figures'
import type { StepsTopController } from '../steps/StepsTopController'
import { distanceTiers, totalDaysTiers, totalDistanceTiers, type AchievementModel } from './tiers'

interface Achievement {
  title: string
  /** Undefined until it is loaded. */
  value?: number
  unitOf: (value?: number) => string
  tiers: readonly AchievementModel[]
}

type Steps = Pick<StepsTopController, 'todaySteps' | 'totalSteps' | 'totalDays'>

/** The kinds of badges, with the child's current value for each. */
export function achievementsOf({ todaySteps, totalSteps, totalDays }: Steps): Achievement[] {
  return [
    {
      title: t('distance_in_one_day'),
      value: kilometresOf(todaySteps),
      unitOf: () => t('km'),
      tiers: distanceTiers,
    },
    {
      title: t('total_distance'),
      value: kilometresOf(totalSteps),
      unitOf: () => t('km'),
      tiers: totalDistanceTiers,
    },
    {
      title: t('wearing_zorvan_nubo'),
      value: totalDays,
      unitOf: (count) => t(count === 1 ? 'day' : 'days'),
      tiers: totalDaysTiers,
    },
  ]
}
