import type { ReactNode } from 'react'
import styles from './ChatTitle.module.css'

interface Props {
  picture: ReactNode
  name: string
  /** What stands below the name. */
  status?: string
}

/** Whom a chat is with, in the bar at its top. */
export function ChatTitle({ picture, name, status }: Props) {
  return (
    <span className={styles.title}>
      {picture}
      <span className={styles.names}>
        <bdi className={styles.name}>{name}</bdi>
        {status && <span className={styles.status}>{status}</span>}
      </span>
    </span>
  )
}
