import type { ReactNode } from 'react'
import { Button } from '../form/Button'
import styles from './LineRow.module.css'

interface Props {
  children: ReactNode
  /** Without it the row is no button. */
  onTap?: () => unknown
  /** For one of several of which one is chosen. */
  isChosen?: boolean
}

/** One thing from edge to edge of a page, with a line below it. */
export function LineRow({ children, onTap, isChosen }: Props) {
  if (!onTap) return <div className={styles.row}>{children}</div>
  return (
    <Button className={styles.row} aria-pressed={isChosen} onClick={() => onTap()}>
      {children}
    </Button>
  )
}
