import type { TimeOfDay } from './timeOfDay'

/** When a safe zone holds. */
export interface AddSafeZoneArguments {
  start: TimeOfDay
  end: TimeOfDay
  /** The short names of the days, to be shown. */
  displayDays: string
  /** Day numbers from 0 for Sunday, joined by commas. */
  days: string
}
