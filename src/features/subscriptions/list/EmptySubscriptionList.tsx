import { observer } from 'mobx-react-lite'
import { Button } from '@/ui/form/Button'
import { Drawing } from '@/ui/pictures/Drawing'
import { mayManagePlans } from '../planState'
import styles from './EmptySubscriptionList.module.css'
import type { SubscriptionViewModel } from './SubscriptionViewModel'

interface Props {
  controller: SubscriptionViewModel
}

/** Shown while there are no plans, with a button to buy the first. */
export const EmptySubscriptionList = observer(function EmptySubscriptionList({
  controller,
}: Props) {
  return (
    <div className={styles.view}>
      <Drawing name="empty-subscription" size={200} />
      <p>{controller.emptyMessage}</p>
      {mayManagePlans() && (
        <Button className={styles.button} onClick={() => controller.buttonOnTap()}>
          {controller.emptyButtonMessage}
        </Button>
      )}
    </div>
  )
})
