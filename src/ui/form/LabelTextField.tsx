import { CustomTextField } from './CustomTextField'
import styles from './LabelTextField.module.css'
import type { TextInput } from './TextInput'

/** A field with its name above it. */
export function LabelTextField({ label, controller }: { label: string; controller: TextInput }) {
  return (
    <div className={styles.field}>
      <span className={styles.label} aria-hidden="true">
        {label}
      </span>
      <CustomTextField controller={controller} label={label} look="square" />
    </div>
  )
}
