import { t } from '@/core/texts/translations'
import styles from './QuiroMomentsViewBusy.module.css'

const comments = [100, 100, 172, 150, 120, 100, 130, 240]

/** Placeholders while the first posts load. */
export function QuiroMomentsViewBusy() {
  return (
    <div role="status" aria-label={t('loading')}>
      {[0, 1].map((post) => (
        <div key={post} className={styles.post}>
          <div className={styles.author}>
            <span />
            <span />
          </div>
          <div className={styles.media} />
          <div className={styles.comments}>
            {comments.map((width, index) => (
              <span key={index} style={{ width }} />
            ))}
          </div>
        </div>
      ))}
    </div>
  )
}
