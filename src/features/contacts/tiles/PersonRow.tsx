import type { ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import styles from './PersonRow.module.css'

interface Props {
  /** The avatar, or what stands for it. */
  picture: ReactNode
  title?: ReactNode
  /** Without a text there is no second line. */
  subtitle?: string
  isAdmin?: boolean
  /** The title of something that isn't a person, or of who is chosen. */
  isSecondary?: boolean
  /** What stands at the row's end and is tapped with it. */
  children?: ReactNode
  onTap?: () => unknown
  /** With it the row is a box that is ticked. */
  isChecked?: boolean
}

/** Who somebody is, in one row. Without something to do it is no button. */
export function PersonRow(props: Props) {
  const { picture, title, subtitle, isAdmin, isSecondary, children, onTap, isChecked } = props
  const content = (
    <>
      {picture}
      <span className={styles.lines}>
        <span className={`${styles.title} ${isSecondary ? styles.secondary : ''}`}>
          <bdi>{title}</bdi>
          {isAdmin && <span className={styles.admin}>{t('admin')}</span>}
        </span>
        {subtitle && (
          <span className={styles.subtitle}>
            <bdi>{subtitle}</bdi>
          </span>
        )}
      </span>
      {children}
    </>
  )
  if (!onTap) return <div className={styles.row}>{content}</div>
  const check = isChecked === undefined ? {} : { role: 'checkbox', 'aria-checked': isChecked }
  return (
    <Button className={styles.row} {...check} onClick={() => onTap()}>
      {content}
    </Button>
  )
}
