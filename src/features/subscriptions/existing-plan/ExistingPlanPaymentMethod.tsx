import { t } from '@/core/texts/translations'
import { Drawing } from '@/ui/pictures/Drawing'
import type { SubscriptionPlanDetailModelPaymentMethod } from '../records/SubscriptionPlanDetailModel'
import styles from './ExistingPlan.module.css'

interface Props {
  payment: SubscriptionPlanDetailModelPaymentMethod
}

/** The credit card with which the plan is paid. */
export function ExistingPlanPaymentMethod({ payment }: Props) {
  const { brand = '', last4 = '', expMonth, expYear = '' } = payment
  const month = expMonth === undefined ? '' : String(expMonth).padStart(2, '0')
  return (
    <div className={styles.payment}>
      <Drawing name={cardImage(brand)} size={48} />
      <div>
        <bdi>
          {brand.toUpperCase()}**** {last4}
        </bdi>
        <div>
          {t('expires')} <bdi>{`${month}/${expYear}`}</bdi>
        </div>
      </div>
    </div>
  )
}

function cardImage(brand: string) {
  if (brand === 'mastercard') return 'Mastercard'
  return brand === 'amex' ? 'AMEX' : 'Visa'
}
