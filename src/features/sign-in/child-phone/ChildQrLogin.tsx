import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { Button } from '@/ui/form/Button'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { QrCode } from '@/ui/pictures/QrCode'
import styles from './ChildQrLogin.module.css'
import { ChildQrLoginController } from './ChildQrLoginController'

/** A card that a tap turns over. On its back is the code that a parent scans. */
export const ChildQrLogin = observer(function ChildQrLogin() {
  const controller = useController(() => new ChildQrLoginController())
  const { isCodeShown, isWaiting, qrDataDisplay } = controller
  return (
    <Button className={styles.card} aria-pressed={isCodeShown} onClick={() => controller.flip()}>
      <span className={styles.face} aria-hidden={isCodeShown}>
        <b>{t('show_my_magic_code')}</b>
        {t('get_your_parents_to_scan_this_code')}
      </span>
      <span className={styles.face} aria-hidden={!isCodeShown}>
        {isWaiting ? (
          <>
            <IonSpinner name="lines" />
            {t('please_wait_a_moment')}
          </>
        ) : (
          <QrCode text={qrDataDisplay} label={t('get_your_parents_to_scan_this_code')} />
        )}
      </span>
    </Button>
  )
})
