import { clockTime } from '@/core/dates/clockTime'
import { t } from '@/core/texts/translations'
import { haptics } from '@/platform/device/haptics'
import type { LocationHistoryModel } from '../records/LocationHistoryModel'
import { eventOf } from './eventOf'
import styles from './LocationHistoryWidget.module.css'

interface Props {
  points: readonly LocationHistoryModel[]
  /** Index of this point in `points`. */
  index: number
  /** The child's name. */
  name: string
  isSelected: boolean
  onTap: () => void
}

/** A row for one point of a child's day: the event, address and time. */
export function LocationHistoryWidget({ points, index, name, isSelected, onTap }: Props) {
  const point = points[index]!
  const { timestampunix, battery, source, address } = point
  const place = index === 0 ? styles.first : ''
  const line = index === points.length - 1 ? '' : styles.goesOn
  const event = eventOf(point, name)
  const tap = () => {
    haptics.heavy()
    onTap()
  }
  return (
    <button
      type="button"
      className={`${styles.point} ${place} ${line}`}
      aria-pressed={isSelected}
      onClick={tap}
    >
      <span className={styles.text}>
        {event && <b>{event}</b>}
        <span>
          <bdi className="cut">{address}</bdi>
        </span>
        <span className={styles.facts}>
          {!!timestampunix && <time>{clockTime(timestampunix * 1000).toLowerCase()}</time>}
          {battery && (
            <span>
              {t('Battery')}: {battery}%
            </span>
          )}
          <span>{source}</span>
        </span>
      </span>
    </button>
  )
}
