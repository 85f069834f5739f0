import { close } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { ChildrenMap } from '@/features/location/map/ChildrenMap'
import type { LatLng } from '@/platform/map/LatLng'
import { useController } from '@/ui/controllers/useController'
import { IconButton } from '@/ui/page/IconButton'
import { useArgument } from '@/ui/page/PageContext'
import { LocationController } from './LocationController'
import styles from './LocationPage.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    '/LocationPage': LatLng
  }
}

/** The children on a full-screen map. */
export const LocationPage = observer(function LocationPage() {
  const tapped = useArgument('/LocationPage')
  const { childrenOnMap } = useController(() => new LocationController(tapped))
  const home = find('HomeController')
  return (
    <div className={styles.page}>
      <ChildrenMap
        childrenOnMap={childrenOnMap}
        listHeight="30vh"
        above={
          <div className={styles.above}>
            <IconButton
              icon={close}
              label={t('close')}
              onClick={() => find('Navigator').backFrom('/LocationPage')}
            />
          </div>
        }
        onRefresh={(child) => home.refreshLocation(child)}
        lastRefresh={home.lastLocationRefreshTime}
      />
    </div>
  )
})
