import { IonPickerColumnOption } from '@ionic/core/components/ion-picker-column-option.js'

// The rows of a wheel keep their height when the phone enlarges all text. Without this, only the upper
// half of each line would be left, and 8 looks like 9.
const option = IonPickerColumnOption as unknown as { style: Record<string, string> }
const centred = '.picker-column-option-button { display: grid; align-content: center }'
const styles = Object.entries(option.style).map(([mode, style]) => [mode, style + centred])
Object.defineProperty(option, 'style', { value: Object.fromEntries(styles) })
