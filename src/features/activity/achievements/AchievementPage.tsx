import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { formatNumber } from '@/core/formatNumber'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { Picture } from '@/ui/pictures/Picture'
import { caloriesOf, figureOf, kilometresOf } from '../steps/figures'
import type { StepsTopController } from '../steps/StepsTopController'
import styles from './AchievementPage.module.css'
import { achievementsOf } from './achievementsOf'
import { Badge } from './Badge'
import { highestOf } from './tiers'

interface Props {
  steps: StepsTopController
  /** The child's weight in kilograms. */
  weight: string
}

/** Calories and distance of today, and the highest badge of each kind. */
export const AchievementPage = observer(function AchievementPage({ steps, weight }: Props) {
  const { todaySteps } = steps
  return (
    <div className={styles.page}>
      <Card color="var(--alarm)">
        <div className={styles.top}>
          <Picture name="kcal" size={24} />
          <span>{weight && `${t('weight_')}: ${formatNumber(Number(weight))}${t('kg')}`}</span>
        </div>
        <Figure value={caloriesOf(todaySteps)} unit={t('kcal')} />
      </Card>
      <Card color="#00b5e2">
        <div className={styles.top}>
          <Picture name="distance" size={24} />
        </div>
        <Figure value={kilometresOf(todaySteps)} unit={t('km')} />
      </Card>
      <Card color="#ffb81c" isWide>
        <div className={styles.top}>
          <Picture name="achievement" size={24} />
        </div>
        <div className={styles.heading}>
          <h2>{t('achievement')}</h2>
          <Button onClick={() => find('Navigator').open('/myAchievementPage')}>
            {t('view_all')}
            <Picture name="arrow-right-1" size={16} />
          </Button>
        </div>
        {achievementsOf(steps).map(({ title, value, unitOf, tiers }) => (
          <div key={title} className={styles.badge}>
            <Badge {...highestOf(tiers, value)} />
            <div>
              <h3>{title}</h3>
              <Figure value={value} unit={unitOf(value)} />
            </div>
          </div>
        ))}
      </Card>
    </div>
  )
})

function Card(props: { color: string; isWide?: boolean; children: ReactNode }) {
  const { color, isWide, children } = props
  return (
    <section className={`${styles.card} ${isWide ? styles.wide : ''}`}>
      <span className={styles.strip} style={{ background: color }} />
      {children}
    </section>
  )
}

const Figure = ({ value, unit }: { value?: number; unit: string }) => (
  <p className={styles.figure}>
    <b>{figureOf(value)}</b> {unit}
  </p>
)
