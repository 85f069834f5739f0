import { t } from '@/core/texts/translations'
import styles from './SheetHeader.module.css'

interface Props {
  title?: string
  onCancel: () => void
  onDone: () => void
  /** What taking it is called. */
  done?: string
}

/** The line above a wheel: leave it, what it is about, take it. */
export function SheetHeader({ title, onCancel, onDone, done = t('done') }: Props) {
  return (
    <header className={styles.header}>
      <button type="button" onClick={onCancel}>
        {t('cancel')}
      </button>
      <h2>{title}</h2>
      <button type="button" className={styles.done} onClick={onDone}>
        {done}
      </button>
    </header>
  )
}
