import { showDatePickerDialog } from './DatePicker'
import { showPickerDialog } from './ImagePickerDialog'
import { showPicker, showWheels } from './OptionWheel'

export type { DateRange } from './DatePicker'
export type { SelectOption } from './OptionWheel'

/** The small choices that many pages offer, each in a sheet of its own. */
export const DialogUtils = { showPicker, showWheels, showPickerDialog, showDatePickerDialog }
