import type { ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import styles from './PersonRow.module.css'

interface Props {
  /** The avatar, or an icon or initials instead. */
  picture: ReactNode
  title?: ReactNode
  /** The second line, if there is one. */
  subtitle?: string
  isAdmin?: boolean
  /** Draws the title less prominently, for selected people and for rows that aren't people. */
  isSecondary?: boolean
  /** Shown at the end of the row, and part of its tap area. */
  children?: ReactNode
  onTap?: () => unknown
  /** If given, the row is a checkbox. */
  isChecked?: boolean
}

/** A row about a person. It is a button only with `onTap`. */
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
