import type { ReactNode } from 'react'
import styles from './SettingsCard.module.css'

/** A card of related rows with a heading. */
export const SettingsCard = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <h2 className={styles.heading}>{title}</h2>
    <div className={styles.card}>{children}</div>
  </section>
)
