import type { ComponentProps } from 'react'
import { CustomTextField } from './CustomTextField'
import styles from './LabelTextField.module.css'

type Props = Omit<ComponentProps<typeof CustomTextField>, 'look'> & { label: string }

/** A text field with its label above it. */
export function LabelTextField(props: Props) {
  return (
    <div className={styles.field}>
      <span className={styles.label} aria-hidden="true">
        {props.label}
      </span>
      <CustomTextField {...props} look="square" />
    </div>
  )
}
