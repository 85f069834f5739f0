import { CustomSwitch } from '../form/CustomSwitch'
import styles from './SwitchTile.module.css'

interface Props {
  title: string
  value: boolean
  onToggle: (next: boolean) => unknown
}

/** Something that is on or off, in a card of the settings. */
export function SwitchTile({ title, value, onToggle }: Props) {
  return (
    <div className={styles.tile}>
      <span className={styles.title}>{title}</span>
      <CustomSwitch value={value} label={title} onToggle={onToggle} />
    </div>
  )
}
