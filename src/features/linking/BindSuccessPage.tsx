import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { IonContent } from '@/ui/ionic/IonContent'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { Drawing } from '@/ui/pictures/Drawing'
import { GuideTile } from '@/ui/tiles/GuideTile'
import { BindSuccessController } from './BindSuccessController'
import styles from './linking.module.css'

/** Says that a watch or phone is linked, or waits for the phone to sign in. */
export const BindSuccessPage = observer(function BindSuccessPage() {
  const device = useArgument('/bindSuccessPage')
  const controller = useController(() => new BindSuccessController(device))
  const { isLinked } = controller
  const success = device.isWatch ? 'outline' : 'assets/svgs/congrats.svg'
  const drawing = isLinked ? success : 'scan-phone'
  return (
    <>
      <CustomAppBar />
      <IonContent>
        <div className={styles.success}>
          <Drawing name={drawing} size={256} />
          <h2>{t(isLinked ? 'congrats' : 'waiting_for_phone')}</h2>
          <p role="status">{isLinked ? controller.getDesc() : t('waiting_for_phone_desc')}</p>
          {!isLinked && <IonSpinner name="lines" />}
        </div>
        {isLinked && (
          <section className={styles.next}>
            <h3>{t('what_s_next')}</h3>
            <GuideTile title={t('setup_this_device')} onTap={() => controller.setupDevice()} />
          </section>
        )}
      </IonContent>
    </>
  )
})
