import type { TrackingModeModel } from '../records/TrackingModeModel'
import type { ControlSetupModel } from './ControlSetupArguments'
import { displaySlot } from './timeOfDay'

/** A class time has no interval. */
type Slot = Partial<TrackingModeModel>

/** What a list shows of a time of the week. */
export const slotLines = (slot: Slot) => ({ title: slot.label, subtitle: displaySlot(slot) })

/** A time of the week as the page takes it on which it is changed. */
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
