import type { ReactNode } from 'react'
import { Button } from '../form/Button'
import styles from './LineRow.module.css'

interface Props {
  children: ReactNode
  /** Makes the row a button. */
  onTap?: () => unknown
  /** Whether this option is the chosen one. */
  isChosen?: boolean
}

/** A full-width row with a line below. */
export function LineRow({ children, onTap, isChosen }: Props) {
  if (!onTap) return <div className={styles.row}>{children}</div>
  return (
    <Button className={styles.row} aria-pressed={isChosen} onClick={() => onTap()}>
      {children}
    </Button>
  )
}
