import type { ReactNode } from 'react'
import styles from './ChatTitle.module.css'

interface Props {
  picture: ReactNode
  name: string
  /** The line below the name. */
  status?: string
}

/** The picture and name of the other person or the group, in the app bar. */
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
