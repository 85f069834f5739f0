import { observer } from 'mobx-react-lite'
import { useRef, useState, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { environment } from '@/platform/environment'
import { MapView, type MapViewProps } from '@/platform/map/MapView'
import { Picture } from '../pictures/Picture'
import { ViewStateWidget } from '../states/ViewStateWidget'
import { coversOf } from './coversOf'
import type { MapController } from './MapController'
import styles from './MapWidget.module.css'
import { useSlide } from './useSlide'

interface GroundProps extends Pick<MapViewProps, 'onTap' | 'onMove' | 'onIdle'> {
  controller: MapController
  /** Also true while the page loads what the map will show. */
  isLoading?: boolean
  onMapCreated?: () => void
}

interface Props extends GroundProps {
  /** Panels at the map's upper edge. The camera keeps the markers clear of them. */
  above?: ReactNode
  /** The same at its lower edge. */
  below?: ReactNode
}

/** A page's map. It fills its parent. */
export function MapWidget({ above, below, ...ground }: Props) {
  const frame = useRef<HTMLDivElement>(null)
  const lower = useRef<HTMLDivElement>(null)
  useSlide(lower)
  return (
    <div ref={frame} className={styles.frame}>
      <Ground {...ground} covers={() => coversOf(frame.current!)} />
      <div className={styles.above}>{above}</div>
      <div ref={lower} className={styles.below}>
        {below}
      </div>
    </div>
  )
}

const Ground = observer(function Ground(props: GroundProps & Pick<MapViewProps, 'covers'>) {
  const { controller, isLoading, onMapCreated, ...settings } = props
  const [tries, setTries] = useState(0)
  const [hasFailed, setFailed] = useState(false)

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
    <div className={styles.ground}>
      <MapView
        key={tries}
        styleUrl={environment('MAP_STYLE_URL')}
        terrainStyleUrl={environment('MAP_TERRAIN_STYLE_URL') || undefined}
        start={controller.cameraTarget}
        onReady={(map) => {
          controller.onMapCreated(map)
          onMapCreated?.()
        }}
        onClosed={(map) => controller.onMapClosed(map)}
        onFailed={() => setFailed(true)}
        isLoading={isLoading}
        {...settings}
      />
      {(isLoading || !controller.map) && (
        <div className={styles.loading} role="status">
          <Picture name="assets/lottie/map_loading.json" size={130} label={t('loading')} />
        </div>
      )}
    </div>
  )
})
