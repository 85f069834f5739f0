import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { t } from '@/core/texts/translations'
import { environment } from '@/platform/environment'
import { MapView, type MapViewProps } from '@/platform/map/MapView'
import { Picture } from '../pictures/Picture'
import { ViewStateWidget } from '../states/ViewStateWidget'
import type { MapController } from './MapController'
import styles from './MapWidget.module.css'

interface Props extends Pick<MapViewProps, 'onTap' | 'onMove' | 'onIdle'> {
  controller: MapController
  /** Also while the page still loads what the map will show. */
  isLoading?: boolean
  onMapCreated?: () => void
}

/** The map of a page; it fills its parent. */
export const MapWidget = observer(function MapWidget(props: Props) {
  const { controller, isLoading, onMapCreated, ...callbacks } = props
  const [tries, setTries] = useState(0)
  const [hasFailed, setFailed] = useState(false)
  useEffect(() => () => controller.onMapCreated(undefined), [controller])

  if (hasFailed) {
    const tryAgain = () => {
      setTries(tries + 1)
      setFailed(false)
    }
    return (
      <ViewStateWidget
        image="no-connection"
        message={t('connection_error')}
        buttonText={t('touch_screen_to_try_again')}
        onPressed={tryAgain}
      />
    )
  }
  return (
    <div className={styles.map}>
      <MapView
        key={tries}
        styleUrl={environment('MAP_STYLE_URL')}
        terrainStyleUrl={environment('MAP_TERRAIN_STYLE_URL') || undefined}
        start={controller.cameraTarget}
        onReady={(map) => {
          controller.onMapCreated(map)
          onMapCreated?.()
        }}
        onFailed={() => setFailed(true)}
        {...callbacks}
      />
      {(isLoading || !controller.map) && (
        <div className={styles.loading} role="status">
          <Picture name="assets/lottie/map_loading.json" size={130} label={t('loading')} />
        </div>
      )}
    </div>
  )
})
