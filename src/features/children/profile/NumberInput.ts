import { decimal } from '@/core/decimal'
import { t } from '@/core/texts/translations'
import { TextInput } from '@/ui/form/TextInput'

/** A required number, such as a weight. */
export class NumberInput extends TextInput {
  constructor(value?: number) {
    super({
      text: value === undefined ? '' : String(value),
      checkEmpty: true,
      validator: (text) => (Number.isNaN(decimal(text)) ? t('not_a_number') : undefined),
    })
  }
}
