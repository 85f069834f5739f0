import { IonContent } from '@ionic/react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { Drawing } from '@/ui/pictures/Drawing'
import styles from '../linking/linking.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    /** Whose device it is now. */
    '/congratsFramePage': string
  }
}

/** A device has been linked. */
export function CongratsFramePage() {
  const name = useArgument('/congratsFramePage')
  const close = () => find('Navigator').backFrom('/congratsFramePage')
  return (
    <>
      <CustomAppBar showBack={false} />
      <IonContent>
        <div className={styles.page}>
          <div className={styles.success}>
            <Drawing name="assets/svgs/congrats.svg" size={256} />
            <h2>{t('congrats')}</h2>
            <p>{t('success_bind_frame').replaceAll('{user0}', () => name)}</p>
          </div>
          <CustomButton isWide onClick={close}>
            {t('continue_')}
          </CustomButton>
        </div>
      </IonContent>
    </>
  )
}
