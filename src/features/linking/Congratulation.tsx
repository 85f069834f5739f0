import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { Drawing } from '@/ui/pictures/Drawing'
import styles from './linking.module.css'

interface Props {
  /** Says what succeeded. */
  text: string
  onContinue: () => unknown
}

/** The last page of several steps. It has no way back, only a button to continue. */
export function Congratulation({ text, onContinue }: Props) {
  return (
    <>
      <CustomAppBar showBack={false} />
      <IonContent>
        <div className={styles.page}>
          <div className={styles.success}>
            <Drawing name="assets/svgs/congrats.svg" size={256} />
            <h2>{t('congrats')}</h2>
            <p>{text}</p>
          </div>
          <CustomButton isWide onClick={onContinue}>
            {t('continue_')}
          </CustomButton>
        </div>
      </IonContent>
    </>
  )
}
