import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { Drawing } from '@/ui/pictures/Drawing'
import { LinkDeviceController } from './LinkDeviceController'
import styles from './linking.module.css'

/** Explains which code to scan, and opens the scanner. */
export const LinkDevicePage = observer(function LinkDevicePage() {
  const opened = useArgument('/linkDevicePage')
  const controller = useController(() => new LinkDeviceController(opened))
  return (
    <>
      <CustomAppBar />
      <IonContent>
        <div className={styles.page}>
          <div className={styles.success}>
            <Drawing name={opened.isWatch ? 'outline' : 'scan-phone'} size={240} />
            <h2>{controller.title}</h2>
            <p>{controller.desc}</p>
          </div>
          <CustomButton isWide onClick={() => controller.onScanQrCode()}>
            {t('scan_qr')}
          </CustomButton>
        </div>
      </IonContent>
    </>
  )
})
