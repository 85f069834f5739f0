import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { IonContent } from '@/ui/ionic/IonContent'
import { RefreshableList } from '@/ui/lists/RefreshableList'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { iconOf } from '@/ui/pictures/pictures'
import { mayManagePlans } from '../planState'
import { CustomerSubscriptionList } from './CustomerSubscriptionList'
import { EmptySubscriptionList } from './EmptySubscriptionList'
import styles from './SubscriptionView.module.css'
import { SubscriptionViewModel } from './SubscriptionViewModel'

/** The mobile plans of the children's watches. */
export const SubscriptionView = observer(function SubscriptionView() {
  const controller = useController(() => new SubscriptionViewModel(), 'SubscriptionViewModel')
  // Plans can't be bought before the list is loaded, or the user might buy one twice.
  const isKnown = controller.viewState === 'idle' || controller.viewState === 'empty'
  const add = isKnown && mayManagePlans() && (
    <IconButton
      icon={iconOf('plus')!}
      label={controller.emptyButtonMessage}
      onClick={() => controller.buttonOnTap()}
    />
  )
  return (
    <>
      <CustomAppBar title={t('subscriptions')} actions={add} />
      <IonContent className={styles.page}>
        <RefreshableList
          controller={controller}
          viewEmpty={<EmptySubscriptionList controller={controller} />}
        >
          <CustomerSubscriptionList controller={controller} />
        </RefreshableList>
      </IonContent>
    </>
  )
})
