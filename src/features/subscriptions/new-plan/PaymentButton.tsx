import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import type { NewSubscriptionController } from './NewSubscriptionController'
import styles from './NewSubscriptionScreen.module.css'

interface Props {
  controller: NewSubscriptionController
}

/** Opens the shop. Enabled once a plan is chosen. */
export const PaymentButton = observer(function PaymentButton({ controller }: Props) {
  const hasChosen = controller.selectedPlanIndex >= 0
  return (
    <div className={`${styles.payment} ${hasChosen ? styles.ready : ''}`} inert={!hasChosen}>
      <CustomButton
        isWide
        isWaiting={controller.isPaymentInitiated}
        onClick={() => controller.initPayment()}
      >
        {t('payment')}
      </CustomButton>
    </div>
  )
})
