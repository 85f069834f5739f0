import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import type { SubscriptionModel } from '../records/SubscriptionModel'
import styles from './CustomerSubscriptionList.module.css'
import { SubscriptionCard } from './SubscriptionCard'
import type { SubscriptionViewModel } from './SubscriptionViewModel'

interface Props {
  controller: SubscriptionViewModel
}

/** Lists the running plans first, then the ended ones. */
export const CustomerSubscriptionList = observer(function CustomerSubscriptionList({
  controller,
}: Props) {
  return (
    <div className={styles.list}>
      <Group title={t('active')} subscriptions={controller.activeSubscriptions} />
      <Group title={t('inactive')} subscriptions={controller.inactiveSubscriptions} />
    </div>
  )
})

function Group({ title, subscriptions }: { title: string; subscriptions: SubscriptionModel[] }) {
  if (subscriptions.length === 0) return null
  return (
    <section aria-label={title}>
      <h2>{title}</h2>
      {subscriptions.map((subscription) => (
        <SubscriptionCard key={subscription.subscriptionId} subscription={subscription} />
      ))}
    </section>
  )
}
