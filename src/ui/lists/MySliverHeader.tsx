import type { ReactNode } from 'react'
import styles from './MySliverHeader.module.css'

/** Stays at the top while the list scrolls below it. */
export function MySliverHeader({ children }: { children: ReactNode }) {
  return <div className={styles.header}>{children}</div>
}
