import { t } from '@/core/texts/translations'
import { StateController } from '@/ui/controllers/StateController'
import { areValid, TextInput } from '@/ui/form/TextInput'
import { nationalNumber } from './nationalNumber'
import { PrefixCodeSelection } from './PrefixCodeSelection'

/** Asks for a phone number: a country, and the number as people there write it. */
export abstract class PhoneFormController extends StateController {
  readonly country = new PrefixCodeSelection()
  readonly phoneController = new TextInput({
    checkEmpty: true,
    inputFormatters: [nationalNumber],
  })

  protected get fullNumber(): string {
    return this.country.dialCode + this.phoneController.text
  }

  /** Says what is missing. */
  protected isFilledIn(...others: TextInput[]): boolean {
    if (this.country.selectedCountry) return areValid(this.phoneController, ...others)
    void this.showErrorDialog(t('please_choose_your_country'))
    return false
  }
}
