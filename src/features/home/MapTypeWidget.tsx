import { closeCircle } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import type { MapKind } from '@/platform/map/MapHandle'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import type { MapController } from '@/ui/map/MapController'
import { Icon } from '@/ui/pictures/Icon'
import { Picture } from '@/ui/pictures/Picture'
import styles from './MapTypeWidget.module.css'

export async function showMapTypes(map: MapController): Promise<void> {
  await dialogStack.open((close) => <MapTypeWidget map={map} onClose={() => close()} />, {
    label: t('map_type'),
  })
}

const looks = [
  { type: 'street', picture: 'street', label: 'street_' },
  { type: 'terrain', picture: 'satellite', label: 'normal_' },
] as const satisfies { type: MapKind; picture: string; label: string }[]

/** Lets the user choose between streets and terrain. */
const MapTypeWidget = observer(function MapTypeWidget(props: {
  map: MapController
  onClose: () => void
}) {
  const { map, onClose } = props
  const choose = (type: MapKind) => {
    map.setMapType(type)
    onClose()
  }
  return (
    <div className={styles.dialog}>
      <header>
        <h2>{t('map_type')}</h2>
        <button type="button" className="icon-button" aria-label={t('close')} onClick={onClose}>
          <Icon icon={closeCircle} />
        </button>
      </header>
      <div className={styles.looks} role="radiogroup">
        {looks.map(({ type, picture, label }) => (
          <button
            key={type}
            type="button"
            role="radio"
            aria-checked={map.mapType === type}
            onClick={() => choose(type)}
          >
            <Picture name={picture} size={70} />
            <span>{t(label)}</span>
          </button>
        ))}
      </div>
    </div>
  )
})
