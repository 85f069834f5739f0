import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import type { EmailInput } from '@/features/account/EmailInput'
import { CustomTextField } from '@/ui/form/CustomTextField'

interface Props {
  controller: EmailInput
  isDisabled?: boolean
  /** Called on Enter. Set it if this is the last field. */
  onDone?: () => unknown
}

export const EmailField = observer(function EmailField(props: Props) {
  return (
    <CustomTextField
      {...props}
      hintText={t('email_address')}
      type="email"
      autoComplete="email"
      prefixImage="email"
    />
  )
})
