import { IonIcon } from '@ionic/react'
import { warning } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { DateManager } from '@/core/dates/DateManager'
import { ChildInfoPanelWidget, type ChildInfoProps } from './ChildInfoPanelWidget'
import styles from './ChildCard.module.css'
import { deviceInFocus } from './deviceInFocus'

interface Props extends ChildInfoProps {
  /** Told how much of the map it covers, for each device anew. */
  onShown?: (height: number) => void
}

/** Everything about the child that was chosen on a map. */
export const ChildCard = observer(function ChildCard(props: Props) {
  const { child, onShown } = props
  const card = useRef<HTMLElement>(null)
  const device = `${child.token} ${child.watchInFocus}`
  // A card that only redraws its child covers nothing new.
  // oxlint-disable-next-line react/exhaustive-deps
  useEffect(() => onShown?.(card.current!.offsetHeight), [device])
  const { childAddress, childLocDate, isLocAccStable, locationAccuracyText } = deviceInFocus(child)
  return (
    <section ref={card} className={styles.card} aria-label={child.name}>
      <ChildInfoPanelWidget key={device} {...props} />
      <div className={styles.place}>
        {childAddress && (
          <strong>
            <bdi>{childAddress}</bdi>
          </strong>
        )}
        <span className={isLocAccStable ? '' : styles.vague}>
          {!isLocAccStable && <IonIcon icon={warning} aria-hidden="true" />}
          {locationAccuracyText}
        </span>
        <time dateTime={childLocDate}>{DateManager.timeAgoIfKnown(childLocDate)}</time>
      </div>
    </section>
  )
})
