import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { CustomButton } from '@/ui/form/CustomButton'
import styles from './ExistingPlan.module.css'
import type { ExistingSubscriptionEditViewModel } from './ExistingSubscriptionEditViewModel'

interface Props {
  controller: ExistingSubscriptionEditViewModel
}

/** The button to cancel a running plan at the end of its paid period, or to undo that. */
export const ExistingPlanButton = observer(function ExistingPlanButton({ controller }: Props) {
  if (!controller.isActiveSubscription) return null
  if (controller.isPlanCancelled)
    return (
      <CustomButton look="light" isWide onClick={() => controller.renewPlan()}>
        {t('renew_plan')}
      </CustomButton>
    )
  const { usableUntil } = controller
  return (
    <div className={styles.ending}>
      <Button className={styles.end} onClick={() => askAndLeave()}>
        {t('cancel_plan')}
      </Button>
      {usableUntil && (
        <p>
          {t('if_you_cancel_now_you_can_still_access_your_subscription_until')} {usableUntil}
        </p>
      )}
    </div>
  )
})

async function askAndLeave(): Promise<void> {
  const navigator = find('Navigator')
  if (await navigator.open('/subscribeDetailPageConfirm'))
    await navigator.backFrom('/subscribeDetailPage')
}
