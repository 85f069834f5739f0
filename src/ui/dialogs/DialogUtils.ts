import type { DateRange } from './DatePicker'
import { showPickerDialog } from './ImagePickerDialog'
import { showPicker, showWheels } from './OptionWheel'

export type { DateRange } from './DatePicker'
export type { SelectOption } from './OptionWheel'

/** Small choices that many pages offer, each in its own sheet. */
export const DialogUtils = { showPicker, showWheels, showPickerDialog, showDatePickerDialog }

/** The calendar is large, so it loads when it is first opened. */
async function showDatePickerDialog(
  title: string | undefined,
  range?: DateRange,
): Promise<string | undefined> {
  const picker = await import('./DatePicker')
  return picker.showDatePickerDialog(title, range)
}
