const STEPS_PER_KILOMETRE = 1312.3359
const KCAL_PER_STEP = 0.045

export const kilometresOf = (steps: number): number => steps / STEPS_PER_KILOMETRE
export const caloriesOf = (steps: number): number => Math.round(steps * KCAL_PER_STEP)

/** How much of the goal is reached, from 0 to 1. Any step is enough for a goal of none. */
export function progressOf(steps: number, goal: number): number {
  if (goal === 0) return steps === 0 ? 0 : 1
  return Math.min(1, steps / goal)
}
