import { find } from '../registry'
import { DateManager } from './DateManager'
import { localForm } from './localForm'

/** A time of day as the user's clocks show it, in 24 hours or in 12. */
export function clockTime(time: Date | number): string {
  return find('LocalStorage').is24HourFormat
    ? DateManager.formatDateToString(new Date(time), 'HH:mm')
    : localForm(time, { hour: 'numeric', minute: '2-digit', hourCycle: 'h12' })
}
