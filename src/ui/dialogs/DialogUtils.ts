import { showDatePickerDialog } from './DatePicker'
import { showPickerDialog } from './ImagePickerDialog'
import { showPicker, showWheels } from './OptionWheel'

export type { DateRange } from './DatePicker'
export type { SelectOption } from './OptionWheel'

/** Small choices that many pages offer, each in its own sheet. */
export const DialogUtils = { showPicker, showWheels, showPickerDialog, showDatePickerDialog }
