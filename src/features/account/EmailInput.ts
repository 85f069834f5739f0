import { t } from '@/core/texts/translations'
import { TextInput } from '@/ui/form/TextInput'
import { isEmailAddress } from './isEmailAddress'

/** An e-mail address. Removes spaces, since many keyboards add one after a suggestion. */
export class EmailInput extends TextInput {
  constructor(text = '') {
    super({
      text,
      checkEmpty: true,
      inputFormatters: [(typed) => typed.replaceAll(/\s/g, '')],
      validator: (address) => (isEmailAddress(address) ? undefined : t('invalid_email')),
    })
  }
}
