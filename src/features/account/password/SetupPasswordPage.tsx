import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { LabelTextField } from '@/ui/form/LabelTextField'
import { areValid, TextInput } from '@/ui/form/TextInput'
import { useOnce } from '@/ui/form/useOnce'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { ChangePasswordController } from './ChangePasswordController'
import styles from './SetupPasswordPage.module.css'

interface Props {
  phoneNumber: string
  onEnd: (isSet: boolean) => void
}

/** Sets a first password for an account that so far signs in only through Google or Facebook. */
export const SetupPasswordPage = observer(function SetupPasswordPage({
  phoneNumber,
  onEnd,
}: Props) {
  const controller = useController(() => new ChangePasswordController())
  const { newPassword } = controller
  const [phone] = useState(() => new TextInput({ text: phoneNumber }))
  const [confirmPassword] = useState(
    () =>
      new TextInput({
        checkEmpty: true,
        filter: false,
        // If the first field is empty, it already shows an error.
        validator: (text) =>
          !newPassword.text || text === newPassword.text
            ? undefined
            : t('confirm_password_not_matched_with_password'),
      }),
  )
  const save = useOnce(async () => {
    if (areValid(newPassword, confirmPassword) && (await controller.setupPassword())) onEnd(true)
  })
  return (
    <div className={styles.page}>
      <CustomAppBar
        title={t('setup_new_password')}
        onBack={() => onEnd(false)}
        actions={
          <CustomButton look="flat" isSmall onClick={save}>
            {t('save')}
          </CustomButton>
        }
      />
      <IonContent className={styles.content}>
        <form className={styles.form} onSubmit={(event) => event.preventDefault()}>
          <LabelTextField label={t('phone_number')} controller={phone} type="tel" isDisabled />
          <LabelTextField
            label={t('password')}
            controller={newPassword}
            type="password"
            autoComplete="new-password"
          />
          <LabelTextField
            label={t('confirm_password')}
            controller={confirmPassword}
            type="password"
            autoComplete="new-password"
            onDone={save}
          />
        </form>
      </IonContent>
    </div>
  )
})
