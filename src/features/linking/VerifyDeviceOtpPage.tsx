import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CodeField } from '@/ui/form/CodeField'
import { TextInput } from '@/ui/form/TextInput'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import styles from './linking.module.css'
import { QrScanController } from './QrScanController'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The child's token, and the IMEI of the watch that shows the code. */
    '/verifyDeviceOtp': { token: string; imei: string }
  }
}

/** Asks for the code that the watch shows. */
export function VerifyDeviceOtpPage() {
  const { token, imei } = useArgument('/verifyDeviceOtp')
  const controller = useController(() => new QrScanController())
  const [code] = useState(() => new TextInput())
  return (
    <>
      <CustomAppBar />
      <IonContent>
        <div className={styles.code}>
          <h2>{t('verification_code')}</h2>
          <p>{t('enter_the_code_we_sent_to_device')}</p>
          <CodeField
            controller={code}
            label={t('verification_code')}
            onComplete={(otp) => controller.bindWithOtp(imei, token, otp)}
          />
        </div>
      </IonContent>
    </>
  )
}
