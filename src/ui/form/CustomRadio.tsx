import type { ReactNode } from 'react'
import { Button } from './Button'
import styles from './CustomRadio.module.css'

interface Props<T> {
  value: T
  /** The group's current value. */
  groupValue: T | undefined
  onChange: (value: T) => unknown
  /** The label, which can be tapped too. */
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
