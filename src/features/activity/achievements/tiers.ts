/** The badges of one kind share a picture and a list of tiers. */
export type BadgeKind = 'distance' | 'total-distance' | 'total-days'

export interface AchievementModel {
  kind: BadgeKind
  /** 1 is the highest. */
  tier: number
  /** The value from which the badge is earned, in kilometres or days. */
  threshold: number
}

const tiersOf = (kind: BadgeKind, thresholds: number[]): AchievementModel[] =>
  thresholds.map((threshold, place) => ({ kind, tier: thresholds.length - place, threshold }))

/** The lowest badge comes first. */
export const distanceTiers = tiersOf('distance', [0.6, 1.5, 3, 5, 8, 10])
export const totalDistanceTiers = tiersOf(
  'total-distance',
  [4.7, 25.75, 42.2, 150, 1185, 2022, 4184, 6400, 12742],
)
export const totalDaysTiers = tiersOf('total-days', [3, 5, 7, 14, 21, 30, 50, 100, 365])

/** The highest badge earned so far, or the lowest one if there is none. */
export function highestOf(tiers: readonly AchievementModel[], value = 0): AchievementModel {
  return tiers.findLast(({ threshold }) => threshold <= value) ?? tiers[0]!
}
