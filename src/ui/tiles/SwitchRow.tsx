import { CustomSwitch } from '../form/CustomSwitch'
import styles from './SwitchRow.module.css'

interface Props {
  title: string
  value: boolean
  onToggle: (next: boolean) => unknown
}

/** A switch in a form. A tap on its title turns it, too. */
export function SwitchRow({ title, value, onToggle }: Props) {
  return (
    <label className={styles.row}>
      <span className={styles.title}>{title}</span>
      <CustomSwitch value={value} onToggle={onToggle} label={title} />
    </label>
  )
}
