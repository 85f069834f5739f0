import type { ReactNode } from 'react'
import styles from './SettingsCard.module.css'

/** Rows that belong together, under their heading. */
export const SettingsCard = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <h2 className={styles.heading}>{title}</h2>
    <div className={styles.card}>{children}</div>
  </section>
)
