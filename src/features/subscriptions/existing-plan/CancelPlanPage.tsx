import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import styles from './ExistingPlan.module.css'

const SAMPLE_DAY = 'October 28, 2023'
const SAMPLE_ID = 'sub_1NsampleOfAPlanThatEnds028'

/** A sample of a plan that can be cancelled, with made-up values. */
export function CancelPlanPage() {
  return (
    <>
      <CustomAppBar title={t('plan_information')} />
      <IonContent className={styles.page}>
        <div className={`${styles.plan} ${styles.whole}`}>
          <div className={styles.header}>
            <b>{t('current_plan')}</b>
            <span>{t('zorvan_free_sim')}</span>
            <strong>$99.80 {t('per_year')}</strong>
            <span>
              {t('renews_on')} {SAMPLE_DAY}
            </span>
            <span>{t('subscription_id')}</span>
            <bdi>{SAMPLE_ID}</bdi>
          </div>
          <p>
            {t('plan_cancel_available_period')} {SAMPLE_DAY}.
          </p>
          <p>{t('renew_subscription')}</p>
          <p className={styles.terms}>{t('cancel_plan_terms_privacy')}</p>
          <Button
            className={styles.end}
            onClick={() => find('Navigator').open('/subscribeDetailPage', {})}
          >
            {t('cancel_plan')}
          </Button>
          <Button
            className={styles.back}
            onClick={() => find('Navigator').backFrom('/cancelPlanPage')}
          >
            {t('go_back')}
          </Button>
        </div>
      </IonContent>
    </>
  )
}
