import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import type { AccountMaker } from '@/platform/linked-accounts/OutsideAccount'
import { useController } from '@/ui/controllers/useController'
import { Button } from '@/ui/form/Button'
import { IonContent } from '@/ui/ionic/IonContent'
import { RefreshableList } from '@/ui/lists/RefreshableList'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { Picture } from '@/ui/pictures/Picture'
import { LineRow } from '@/ui/tiles/LineRow'
import { LinkedAccountController } from './LinkedAccountController'
import styles from './LinkedAccountsPage.module.css'

const names = { google: 'Google', facebook: 'Facebook' }

/** Links Google and Facebook accounts with the user's own. */
export const LinkedAccountsPage = observer(function LinkedAccountsPage() {
  const controller = useController(() => new LinkedAccountController())
  const makers = (
    <>
      <Maker maker="google" controller={controller} />
      <Maker maker="facebook" controller={controller} />
    </>
  )
  return (
    <>
      <CustomAppBar title={t('linked_accounts')} />
      <IonContent>
        <RefreshableList controller={controller} viewEmpty={makers}>
          {makers}
        </RefreshableList>
      </IonContent>
    </>
  )
})

interface Props {
  maker: AccountMaker
  controller: LinkedAccountController
}

const Maker = observer(function Maker({ maker, controller }: Props) {
  const account = controller.accountOf(maker)
  const name = names[maker]
  return (
    <LineRow>
      <Picture name={`logo-${maker}`} size={30} className={styles[maker]} />
      <span className={styles.text}>
        {name}
        {account?.accountemail && <bdi className={styles.email}>{account.accountemail}</bdi>}
      </span>
      {account ? (
        <Button
          className={`${styles.button} ${styles.disconnect}`}
          aria-label={`${t('disconnect')} ${name}`}
          onClick={() => controller.onDisconnectPress(account)}
        >
          {t('disconnect')}
        </Button>
      ) : (
        <Button
          className={`${styles.button} ${styles.connect} ${styles[maker]}`}
          aria-label={`${t('connect')} ${name}`}
          onClick={() => controller.connect(maker)}
        >
          {t('connect')}
        </Button>
      )}
    </LineRow>
  )
})
