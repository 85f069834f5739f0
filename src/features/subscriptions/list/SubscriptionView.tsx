import { IonContent } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { RefreshableList } from '@/ui/lists/RefreshableList'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { iconOf } from '@/ui/pictures/pictures'
import { CustomerSubscriptionList } from './CustomerSubscriptionList'
import { EmptySubscriptionList } from './EmptySubscriptionList'
import styles from './SubscriptionView.module.css'
import { SubscriptionViewModel } from './SubscriptionViewModel'

/** The plans by which the children's watches are on the net. */
export const SubscriptionView = observer(function SubscriptionView() {
  const controller = useController(() => new SubscriptionViewModel(), 'SubscriptionViewModel')
  // Nobody buys what they may have already.
  const isKnown = controller.viewState === 'idle' || controller.viewState === 'empty'
  const add = isKnown && controller.mayBuy && (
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
