import { formatNumber } from '@/core/formatNumber'

const STEPS_PER_KILOMETRE = 1312.3359
const KCAL_PER_STEP = 0.045

export const kilometresOf = (steps?: number) => steps && steps / STEPS_PER_KILOMETRE
export const caloriesOf = (steps?: number) => steps && Math.round(steps * KCAL_PER_STEP)

/** Returns a dash for an unknown value. */
export const figureOf = (value?: number) => (value === undefined ? '–' : formatNumber(value))

/** How much of the goal is reached, from 0 to 1. A goal of 0 is reached with the first step. */
export function progressOf(steps = 0, goal = Infinity): number {
  if (goal === 0) return steps === 0 ? 0 : 1
  return Math.min(1, steps / goal)
}
