import { IonContent } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { Drawing } from '@/ui/pictures/Drawing'
import { GuideTile } from '@/ui/tiles/GuideTile'
import { BindSuccessController } from './BindSuccessController'
import styles from './linking.module.css'

/** A watch or a phone belongs to a child now. */
export const BindSuccessPage = observer(function BindSuccessPage() {
  const device = useArgument('/bindSuccessPage')
  const controller = useController(() => new BindSuccessController(device))
  return (
    <>
      <CustomAppBar />
      <IonContent>
        <div className={styles.success}>
          <Drawing name={device.isWatch ? 'outline' : 'assets/svgs/congrats.svg'} size={256} />
          <h2>{t('congrats')}</h2>
          <p>{controller.getDesc()}</p>
        </div>
        <section className={styles.next}>
          <h3>{t('what_s_next')}</h3>
          <GuideTile title={t('setup_this_device')} onTap={() => controller.setupDevice()} />
        </section>
      </IonContent>
    </>
  )
})
