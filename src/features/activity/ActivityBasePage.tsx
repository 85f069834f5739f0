import { useState, type ReactNode } from 'react'
import { PageView } from '@/ui/lists/PageView'
import { Picture } from '@/ui/pictures/Picture'
import type { PictureName } from '@/ui/pictures/pictures'
import styles from './ActivityBasePage.module.css'

interface View {
  icon: PictureName
  label: string
  page: ReactNode
}

interface Props {
  color: string
  /** First the ring, then the chart. */
  views: readonly [View, View]
}

/** Two views of the same measurement, with a button for each. */
export function ActivityBasePage({ color, views }: Props) {
  const [shown, setShown] = useState(0)
  return (
    <section className={styles.measure}>
      <div className={styles.views}>
        <PageView
          pages={views.map(({ page, label }) => (
            <div key={label}>{page}</div>
          ))}
          index={shown}
          onChange={setShown}
          isLocked
        />
      </div>
      <div className={styles.buttons} style={{ color }}>
        {views.map(({ icon, label }, index) => (
          <button
            key={label}
            type="button"
            aria-label={label}
            aria-pressed={index === shown}
            onClick={() => setShown(index)}
          >
            <Picture name={icon} size={24} />
          </button>
        ))}
      </div>
    </section>
  )
}
