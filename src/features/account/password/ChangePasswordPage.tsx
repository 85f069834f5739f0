import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { useOnce } from '@/ui/form/useOnce'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { ProfileRow } from '../ProfileRow'
import { ChangePasswordController } from './ChangePasswordController'
import styles from './ChangePasswordPage.module.css'
import { PasswordStrengthLine } from './PasswordStrengthLine'

export const ChangePasswordPage = observer(function ChangePasswordPage() {
  const controller = useController(() => new ChangePasswordController())
  const change = useOnce(() => controller.changePassword())
  const { currentPassword, newPassword, confirmPassword } = controller
  return (
    <>
      <CustomAppBar
        title={t('change_your_password')}
        actions={
          <CustomButton look="flat" isSmall onClick={change}>
            {t('done')}
          </CustomButton>
        }
      />
      <IonContent>
        <form className={styles.form} onSubmit={(event) => event.preventDefault()}>
          <ProfileRow
            label={t('curent_password')}
            controller={currentPassword}
            type="password"
            autoComplete="current-password"
          />
          <CustomButton
            look="flat"
            isSmall
            onClick={() => find('Navigator').open('/mobileAuthPage', true)}
          >
            {t('forgot_password')}?
          </CustomButton>
          <section className={styles.advice}>
            <h2>{t('choose_a_strong_password')}</h2>
            <p>{t('changing_password_dialogue')}</p>
          </section>
          <ProfileRow
            label={t('new_password')}
            controller={newPassword}
            type="password"
            autoComplete="new-password"
          />
          <PasswordStrengthLine password={newPassword.text} />
          <ProfileRow
            label={t('confirm_pass')}
            controller={confirmPassword}
            type="password"
            autoComplete="new-password"
          />
        </form>
      </IonContent>
    </>
  )
})
