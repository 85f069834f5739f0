import { CustomSwitch } from '../form/CustomSwitch'
import styles from './SwitchRow.module.css'

interface Props {
  title: string
  value: boolean
  onToggle: (next: boolean) => unknown
}

/** A switch in a form. */
export function SwitchRow({ title, value, onToggle }: Props) {
  return (
    <div className={styles.row}>
      <span className={styles.title}>{title}</span>
      <CustomSwitch value={value} onToggle={onToggle} label={title} />
    </div>
  )
}
