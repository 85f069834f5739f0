import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import styles from './CreateKidPage.module.css'

/** Offers to create a child's ID or to sign in with an existing one. */
export function CreateKidPage() {
  const navigator = find('Navigator')
  return (
    <>
      <CustomAppBar title={t('kid_id')} />
      <IonContent>
        <div className={styles.ways}>
          <CustomButton isWide onClick={() => navigator.open('/welcomePage', '')}>
            {t('create_an_account')}
          </CustomButton>
          <CustomButton isWide look="positive" onClick={() => navigator.open('/signinPage')}>
            {t('signin')}
          </CustomButton>
        </div>
      </IonContent>
    </>
  )
}
