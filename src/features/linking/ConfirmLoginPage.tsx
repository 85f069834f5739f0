import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { Picture } from '@/ui/pictures/Picture'
import { ConfirmLoginController } from './ConfirmLoginController'
import styles from './ConfirmLoginPage.module.css'

/** Asks a parent to confirm that the child may sign in on the phone whose code was scanned. */
export function ConfirmLoginPage() {
  const code = useArgument('/confirmLoginPage')
  const controller = useController(() => new ConfirmLoginController(code))
  return (
    <>
      <CustomAppBar title={t('confirm_login')} />
      <IonContent>
        <div className={styles.page}>
          <div className={styles.phone}>
            <Picture name="mobile" size={72} className={styles.icon} />
            <h2>{t('sign_in_to_zorvan')}</h2>
            <span>{controller.displayDesc}</span>
          </div>
          <CustomButton isWide onClick={() => controller.confirmSignIn()}>
            {t('sign_in')}
          </CustomButton>
          <CustomButton
            look="flat"
            isWide
            onClick={() => find('Navigator').backFrom('/confirmLoginPage')}
          >
            {t('cancel')}
          </CustomButton>
        </div>
      </IonContent>
    </>
  )
}
