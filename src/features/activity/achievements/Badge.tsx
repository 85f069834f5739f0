import type { AchievementModel, BadgeKind } from './tiers'

const SIGNS: Record<BadgeKind, string> = {
  // A shoe, a globe, a watch.
  distance: 'M24 46V33h9l4 6 12 3q7 2 7 8H24z M30 33l-2 5 M35 36l-3 4',
  'total-distance': 'M40 24a16 16 0 1 0 .1 0z M24 40h32 M40 24q-14 16 0 32 M40 24q14 16 0 32',
  'total-days': 'M33 27l2-7h10l2 7 M33 53l2 7h10l2-7 M40 27a13 13 0 1 0 .1 0z M40 33v7l5 4',
}
const HUES: Record<BadgeKind, number> = { distance: 85, 'total-distance': 195, 'total-days': 272 }
const MOST_TIERS = 9

/** A medal. Higher tiers have stronger colours, and the three highest have golden rays. */
export function Badge({ kind, tier }: Pick<AchievementModel, 'kind' | 'tier'>) {
  const strength = (MOST_TIERS - tier) / (MOST_TIERS - 1)
  const color = `hsl(${HUES[kind]} ${45 + 25 * strength}% ${66 - 26 * strength}%)`
  return (
    <svg viewBox="0 0 80 80" width="80" height="80" aria-hidden="true">
      <path d={RAYS} fill={tier <= 3 ? '#ffb81c' : color} opacity={tier <= 3 ? 1 : 0.35} />
      <circle cx="40" cy="40" r="29" fill={color} stroke="#ffffff" strokeWidth="3" />
      <path
        d={SIGNS[kind]}
        fill="none"
        stroke="#ffffff"
        strokeWidth="3"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </svg>
  )
}

/** The path of a star with twelve points around the medal. */
const RAYS = `M${Array.from({ length: 24 }, (_, point) => {
  const radius = point % 2 === 0 ? 39 : 33
  const angle = (point * Math.PI) / 12
  return `${(40 + radius * Math.cos(angle)).toFixed(1)} ${(40 + radius * Math.sin(angle)).toFixed(1)}`
}).join('L')}z`
