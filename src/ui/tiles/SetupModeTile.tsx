import { observer } from 'mobx-react-lite'
import { FROM_MONDAY, WeekDaysIndex } from '@/core/dates/WeekDaysIndex'
import { Button } from '../form/Button'
import { CustomSwitch } from '../form/CustomSwitch'
import styles from './SetupModeTile.module.css'
import { SlidingRow } from './SlidingRow'

interface Props {
  title?: string
  subtitle?: string
  /** The weekdays it applies to: 0 is Sunday, 6 is Saturday. */
  days: readonly number[]
  isActive: boolean
  onToggle: (next: boolean) => unknown
  onDelete: () => unknown
  onTap: () => unknown
}

/** A time slot of the watch, such as an alarm. */
export const SetupModeTile = observer(function SetupModeTile(props: Props) {
  const { title = '', subtitle, days, isActive, onToggle, onDelete, onTap } = props
  return (
    <SlidingRow onDelete={onDelete}>
      <div className={styles.tile}>
        <Button className={styles.text} onClick={() => onTap()}>
          <span className={styles.title}>{title}</span>
          <span className={styles.subtitle}>{subtitle}</span>
          <span className={styles.days}>
            {FROM_MONDAY.map((day) => {
              const name = WeekDaysIndex.shortForm(day)
              const isOn = days.includes(day)
              return (
                <span key={day} className={isOn ? styles.on : undefined} aria-hidden={!isOn}>
                  <span aria-hidden="true">{name.charAt(0)}</span>
                  {isOn && <span className="only-heard">{name}</span>}
                </span>
              )
            })}
          </span>
        </Button>
        <CustomSwitch value={isActive} onToggle={onToggle} label={title} />
      </div>
    </SlidingRow>
  )
})
