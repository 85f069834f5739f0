import { location } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import type { LatLng } from '@/platform/map/LatLng'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { MapWidget } from '@/ui/map/MapWidget'
import { Icon } from '@/ui/pictures/Icon'
import { LocationCorrectionController } from './LocationCorrectionController'
import styles from './LocationCorrectionPage.module.css'

declare module '@/core/routes' {
  interface RouteResults {
    /** The corrected position. */
    '/locationCorrectionPage': LatLng
  }
}

/** Corrects the location. The user moves the map under a pin. */
export const LocationCorrectionPage = observer(function LocationCorrectionPage() {
  const controller = useController(() => new LocationCorrectionController())
  const { mapController, chosen, place } = controller
  return (
    <div className={styles.page}>
      <div className={styles.map}>
        <MapWidget
          controller={mapController}
          onMove={(camera, isByUser) => controller.updatePosition(camera, isByUser)}
          onIdle={() => void controller.onCameraIdle()}
        />
        <Icon className={styles.pin} icon={location} />
      </div>
      <section className={styles.sheet}>
        <p>{t('moving_map_to_pick_location')}</p>
        <p className={styles.street} role="status">
          {place.street}
        </p>
        <CustomButton isWide onClick={chosen && (() => controller.onConfirmPress())}>
          {t('confirm_location')}
        </CustomButton>
        <CustomButton
          isWide
          look="quiet"
          onClick={() => find('Navigator').backFrom('/locationCorrectionPage')}
        >
          {t('cancel')}
        </CustomButton>
      </section>
    </div>
  )
})
