import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import styles from './ExistingPlan.module.css'
import { ExistingPlanInfoHeader } from './ExistingPlanInfoHeader'

declare module '@/core/routes' {
  interface RouteResults {
    /** True if the plan was cancelled. */
    '/subscribeDetailPageConfirm': true
  }
}

/** Asks for confirmation before a plan is cancelled, and says until when it can be used. */
export const ExistingSubscriptionConfirmationScreen = observer(
  function ExistingSubscriptionConfirmationScreen() {
    // Kept in the state, because the page below can close before this one and take the controller with
    // it.
    const [controller] = useState(() => find('ExistingSubscriptionEditViewModel'))
    return (
      <>
        <CustomAppBar title={t('cancel_plan')} header />
        <IonContent className={styles.page}>
          <div className={`${styles.plan} ${styles.whole}`}>
            <h2 className={styles.heading}>{t('current_plan')}</h2>
            <ExistingPlanInfoHeader controller={controller} />
            {controller.usableUntil && (
              <>
                <p>
                  {t(
                    'your_plan_will_be_canceled_but_is_still_available_until_the_end_of_your_billing_period_on',
                  )}{' '}
                  {controller.usableUntil}
                </p>
                <p>{t('if_you_change_your_mind_you_can_renew_your_subscription')}</p>
              </>
            )}
            <p className={styles.terms}>
              {t('by_canceling_your_plan_you_agree_to_Velmora_Terms_of_Service_and_Privacy_Policy')}
            </p>
            {/* A cancellation without a response may turn out to have succeeded. */}
            {!controller.isPlanCancelled && (
              <Button className={styles.end} onClick={() => controller.cancelPlan()}>
                {t('cancel_plan')}
              </Button>
            )}
            <Button
              className={styles.back}
              onClick={() => find('Navigator').backFrom('/subscribeDetailPageConfirm')}
            >
              {t('go_back')}
            </Button>
          </div>
        </IonContent>
      </>
    )
  },
)
