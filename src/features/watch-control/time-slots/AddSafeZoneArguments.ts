import type { TimeOfDay } from './timeOfDay'

/** The times at which a safe zone is active. */
export interface AddSafeZoneArguments {
  start: TimeOfDay
  end: TimeOfDay
  /** Short names of the days, to display. */
  displayDays: string
  /** Day numbers from 0 for Sunday, joined by commas. */
  days: string
}
