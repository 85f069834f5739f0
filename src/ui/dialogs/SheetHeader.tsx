import { t } from '@/core/texts/translations'
import { Button } from '../form/Button'
import styles from './SheetHeader.module.css'

interface Props {
  title?: string
  onCancel: () => unknown
  onDone: () => unknown
  /** The label of the button that accepts. */
  done?: string
}

/** The bar above a wheel: cancel, title, done. */
export function SheetHeader({ title, onCancel, onDone, done = t('done') }: Props) {
  return (
    <div className={styles.header}>
      <Button onClick={() => onCancel()}>{t('cancel')}</Button>
      <h2>{title}</h2>
      <Button className={styles.done} onClick={() => onDone()}>
        {done}
      </Button>
    </div>
  )
}
