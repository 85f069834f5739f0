import type { ReactNode } from 'react'
import { Picture } from '@/ui/pictures/Picture'
import styles from './ExistingPlan.module.css'

interface Props {
  title: string
  hasPencil?: boolean
  children: ReactNode
}

/** A titled section of the page about a plan. */
export function ExistingPlanInfoTile({ title, hasPencil, children }: Props) {
  return (
    <section className={styles.tile}>
      <h2>
        {title}
        {hasPencil && <Picture name="edit" size={16} />}
      </h2>
      <div className={styles.card}>{children}</div>
    </section>
  )
}
