import type { ReactNode } from 'react'
import styles from './GalleryPage.module.css'

export function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className={styles.section} id={title}>
      <h2 dir="ltr">{title}</h2>
      {children}
    </section>
  )
}
