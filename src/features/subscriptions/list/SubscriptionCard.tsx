import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import { renewOrCancelAtText } from '../planState'
import type { SubscriptionModel } from '../records/SubscriptionModel'
import styles from './SubscriptionCard.module.css'

interface Props {
  subscription: SubscriptionModel
}

/** A plan in the list: whose watch it is for, and when it renews or ends. */
export const SubscriptionCard = observer(function SubscriptionCard({ subscription }: Props) {
  const { child, price, imei, subscriptionId } = subscription
  return (
    <Button
      className={styles.card}
      onClick={() => find('Navigator').open('/subscribeDetailPage', subscription)}
    >
      <CustomAvatar size={50} avatar={child?.avatar} />
      <span className={styles.lines}>
        <bdi className={styles.child}>{child?.name}</bdi>
        <bdi className={styles.plan}>{price?.planName}</bdi>
        <bdi>IMEI: {imei}</bdi>
        <bdi className={styles.id}>ID: {subscriptionId}</bdi>
        <span>{renewOrCancelAtText(subscription, 'short')}</span>
      </span>
      <Picture name="arrow-right-1" size={18} />
    </Button>
  )
})
