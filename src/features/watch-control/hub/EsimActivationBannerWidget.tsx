import { alertCircle } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { find } from '@/core/registry'
import type { TextKey } from '@/core/texts/TextKey'
import { t } from '@/core/texts/translations'
import { subscriptionPath } from '@/platform/documents/paths'
import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import { Picture } from '@/ui/pictures/Picture'
import styles from './EsimActivationBannerWidget.module.css'

/**
 * Warns that a watch with an eSIM needs a plan or a payment. A missing document counts only if the
 * server confirms it.
 */
export const EsimActivationBannerWidget = observer(function EsimActivationBannerWidget(props: {
  imei: string
}) {
  const { imei } = props
  const [problem, setProblem] = useState<TextKey>()
  useEffect(
    () =>
      find('Documents').follow(subscriptionPath(imei), ({ data, isFromServer }) => {
        if (!data) setProblem(isFromServer ? 'activate_subscription_for_device' : undefined)
        else if (data.is_subscription_due === true)
          setProblem('activate_subscription_for_network_access')
        else setProblem(undefined)
      }),
    [imei],
  )
  if (!problem) return null
  return (
    <div className={styles.banner} role="status">
      <Icon icon={alertCircle} />
      <span>{t(problem)}</span>
      <Button
        aria-label={t('subscriptions')}
        onClick={() => find('Navigator').open('/subscriptionPage')}
      >
        <Picture name="arrow-right-1" size={20} />
      </Button>
    </div>
  )
})
