import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import type { ExistingSubscriptionEditViewModel } from './ExistingSubscriptionEditViewModel'
import { PlanLine } from './PlanLine'

interface Props {
  controller: ExistingSubscriptionEditViewModel
}

/** The newest invoice, with its discounts. */
export const ExistingPlanInvoice = observer(function ExistingPlanInvoice({ controller }: Props) {
  const [newest] = controller.sortedInvoices ?? []
  return (
    <>
      <PlanLine name={controller.subscriptionplan.price?.planName} value={controller.planPrice} />
      {newest && (
        <>
          <PlanLine name={t('subtotal')} value={controller.subTotalPrice} />
          {newest.discount?.map(({ name, amountOff }, index) => (
            <PlanLine
              key={index}
              name={name}
              value={amountOff === undefined ? '' : `- ${controller.inCurrency(amountOff)}`}
              look="quiet"
            />
          ))}
          <PlanLine name={t('total')} value={controller.totalPrice} look="bold" />
        </>
      )}
    </>
  )
})
