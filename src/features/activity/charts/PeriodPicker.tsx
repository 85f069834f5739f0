import { chevronBack, chevronDown, chevronForward } from 'ionicons/icons'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import styles from './PeriodPicker.module.css'

interface Props {
  /** The text for the current day or week. */
  name: string
  /** Undefined at the end of the range, where the arrow is hidden. */
  onOlder?: () => void
  onNewer?: () => void
  /** Opens a calendar. */
  onChoose?: () => unknown
}

/** Arrows to go to the previous and next day or week. */
export function PeriodPicker({ name, onOlder, onNewer, onChoose }: Props) {
  return (
    <div className={styles.row}>
      <Step icon={chevronBack} label={t('earlier')} onClick={onOlder} />
      {onChoose ? (
        <Button className={styles.name} onClick={() => onChoose()}>
          {name}
          <Icon icon={chevronDown} />
        </Button>
      ) : (
        <span className={styles.name}>{name}</span>
      )}
      <Step icon={chevronForward} label={t('later')} onClick={onNewer} />
    </div>
  )
}

function Step({ icon, label, onClick }: { icon: string; label: string; onClick?: () => void }) {
  if (!onClick) return <span className={`icon-button ${styles.step}`} />
  return (
    <button
      type="button"
      className={`icon-button ${styles.step}`}
      aria-label={label}
      onClick={onClick}
    >
      <Icon icon={icon} className="points-on" />
    </button>
  )
}
