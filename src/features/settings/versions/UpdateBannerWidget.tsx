import { close, informationCircleOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { IconButton } from '@/ui/page/IconButton'
import { Icon } from '@/ui/pictures/Icon'
import styles from './UpdateBannerWidget.module.css'

/**
 * Says that there is a newer release. The cross hides the banner for now, a tap on the text for good.
 */
export const UpdateBannerWidget = observer(function UpdateBannerWidget() {
  const { showUpdateBanner, newerVersion } = find('ChangelogController')
  const [isHidden, setHidden] = useState(false)
  if (isHidden || !showUpdateBanner) return null
  const look = () => {
    void find('LocalStorage').setUpdateShown(true, newerVersion?.version ?? '')
    return find('Navigator').open('/changelogsDetailsPage')
  }
  return (
    <aside className={styles.banner}>
      <Button className={styles.text} onClick={look}>
        <Icon icon={informationCircleOutline} />
        {t('new_update_is_available')}
      </Button>
      <IconButton icon={close} label={t('close')} onClick={() => setHidden(true)} />
    </aside>
  )
})
