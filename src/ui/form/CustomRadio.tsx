import type { ReactNode } from 'react'
import { Button } from './Button'
import styles from './CustomRadio.module.css'

interface Props<T> {
  value: T
  /** What is chosen in the group now. */
  groupValue: T | undefined
  onChange: (value: T) => unknown
  /** Stands beside the mark and is tapped with it. */
  children: ReactNode
}

export function CustomRadio<T>({ value, groupValue, onChange, children }: Props<T>) {
  return (
    <Button
      role="radio"
      aria-checked={value === groupValue}
      className={styles.radio}
      onClick={() => onChange(value)}
    >
      <span className={styles.mark} />
      <span className={styles.text}>{children}</span>
    </Button>
  )
}
