import { warning } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { deviceInFocus } from '@/features/people/deviceInFocus'
import { Icon } from '@/ui/pictures/Icon'
import { TimeAgo } from '@/ui/tiles/TimeAgo'
import { ChildInfoPanelWidget, type ChildInfoProps } from './ChildInfoPanelWidget'
import styles from './ChildCard.module.css'

interface Props extends ChildInfoProps {
  /** Whether to show the accuracy and age of the position. */
  hasAccuracy?: boolean
}

/** Details of the child that is selected on a map. */
export const ChildCard = observer(function ChildCard({ hasAccuracy = true, ...props }: Props) {
  const { child } = props
  const device = `${child.token} ${child.watchInFocus}`
  const { childAddress, childLocDate, isLocAccStable, locationAccuracyText } = deviceInFocus(child)
  return (
    <section className={styles.card} aria-label={child.name}>
      <ChildInfoPanelWidget key={device} {...props} />
      <div className={styles.place}>
        {childAddress && (
          <strong>
            <bdi>{childAddress}</bdi>
          </strong>
        )}
        {hasAccuracy && (
          <>
            {locationAccuracyText && (
              <span className={isLocAccStable ? '' : styles.vague}>
                {!isLocAccStable && <Icon icon={warning} />}
                {locationAccuracyText}
              </span>
            )}
            <TimeAgo moment={childLocDate} />
          </>
        )}
      </div>
    </section>
  )
})
