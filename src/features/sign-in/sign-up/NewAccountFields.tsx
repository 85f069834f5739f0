import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomTextField } from '@/ui/form/CustomTextField'
import { Picture } from '@/ui/pictures/Picture'
import { EmailField } from '../EmailField'
import { NewPasswordFields } from '../password/NewPasswordFields'
import type { RegisterAdultController } from './RegisterAdultController'
import { UsernameField } from './UsernameField'

interface Props {
  controller: RegisterAdultController
  /** The label of the button that creates the account. */
  create: string
}

/** The fields for an adult's new account. */
export const NewAccountFields = observer(function NewAccountFields({ controller, create }: Props) {
  const { check, linkAccArguments } = controller
  return (
    <>
      <UsernameField check={check} hintText={t('enter_zorvan_id')} prefixImage="fingerprint_scan" />
      {!linkAccArguments && <NewPasswordFields password={controller.password} />}
      <CustomTextField
        controller={controller.nameController}
        hintText={t('name_hint')}
        autoComplete="name"
        autoCapitalize="words"
        prefixImage="user"
      />
      <EmailField controller={controller.emailController} isDisabled={!!linkAccArguments?.email} />
      <CustomTextField
        controller={controller.birthDateController}
        hintText={t('birth_date')}
        type="date"
        dates={{ dob: true }}
        prefixImage="calendar"
        suffix={<Picture name="arrow-right-1" size={20} />}
      />
      <CustomButton
        isWide
        isWaiting={!check.isUsernameAvailable}
        onClick={() => controller.createAccount()}
      >
        {create}
      </CustomButton>
    </>
  )
})
