import { observer } from 'mobx-react-lite'
import { useId, useRef, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { Button } from '../form/Button'
import { Picture } from '../pictures/Picture'
import styles from './SlidingRow.module.css'

/** A row that is swiped to delete it. The keyboard reaches the delete button too. */
export const SlidingRow = observer(function SlidingRow({
  children,
  onDelete,
}: {
  children: ReactNode
  onDelete: () => unknown
}) {
  const row = useRef<HTMLDivElement>(null)
  const contentId = useId()
  const remove = () => {
    row.current?.scrollTo({ left: 0, behavior: 'smooth' })
    return onDelete()
  }
  return (
    <div ref={row} className={styles.row}>
      <div id={contentId} className={styles.content}>
        {children}
      </div>
      <Button
        aria-label={t('delete')}
        aria-describedby={contentId}
        className={styles.delete}
        onClick={remove}
      >
        <Picture name="delete" size={24} />
      </Button>
    </div>
  )
})
