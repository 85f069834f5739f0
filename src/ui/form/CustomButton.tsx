import type { ReactNode } from 'react'
import { Button } from './Button'
import styles from './CustomButton.module.css'

type Look =
  /** The page's main action. */
  | 'raised'
  /** A main action among several, without a shadow. */
  | 'light'
  /** The other choice beside a main action. */
  | 'quiet'
  /** An extra that the page can do without. */
  | 'soft'
  /** Removes something, after a question. */
  | 'destructive'
  /** The answer to that question, or a removal that can't be undone. */
  | 'danger'
  /** The second of two taps, which sends. */
  | 'confirm'
  /** Leads to what the user has already. */
  | 'positive'
  /** Text only: a small action. */
  | 'flat'
  /** Text only: refuses or discards something. */
  | 'flatDestructive'
  /** Text only: leaves without doing anything. */
  | 'plain'

interface Props {
  children: ReactNode
  /** Without it the button is disabled. */
  onClick?: () => unknown
  look?: Look
  isWide?: boolean
  isSmall?: boolean
  /** Drawn faintly and without effect, until the form is complete. */
  isWaiting?: boolean
}

export function CustomButton(props: Props) {
  const { children, onClick, look = 'raised', isWide, isSmall, isWaiting } = props
  return (
    <Button
      className={`${styles.button} ${styles[look]} ${isWide ? styles.wide : ''} ${isSmall ? styles.small : ''} ${isWaiting ? styles.waiting : ''}`}
      disabled={!onClick}
      aria-disabled={isWaiting}
      onClick={() => !isWaiting && onClick?.()}
    >
      {children}
    </Button>
  )
}
