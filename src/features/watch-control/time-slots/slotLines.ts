import type { TrackingModeModel } from '../records/TrackingModeModel'
import type { ControlSetupModel } from './ControlSetupArguments'
import { displaySlot } from './timeOfDay'

/** A class time or a tracking time. Only the latter has an interval. */
type Slot = Partial<TrackingModeModel>

/** The texts for a time slot in a list. */
export const slotLines = (slot: Slot) => ({ title: slot.label, subtitle: displaySlot(slot) })

/** Converts a time slot into the argument of the page that edits it. */
export function slotSetup(slot: Slot): ControlSetupModel {
  const { id, label, fromhour, fromminute, tohour, tominute, interval, dayint } = slot
  return {
    id,
    label,
    fromHour: fromhour,
    fromMinute: fromminute,
    toHour: tohour,
    toMinute: tominute,
    interval,
    days: dayint,
  }
}
