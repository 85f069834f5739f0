import type { ReactNode } from 'react'
import { Button } from './Button'
import styles from './CustomButton.module.css'

interface Props {
  children: ReactNode
  /** Without it the button is disabled. */
  onClick?: () => unknown
  /**
   * A light button is a raised one without its shadow, a quiet one has the colour of a field, a soft
   * one the accent on grey, a grave one warns of a loss; flat and plain ones are text only.
   */
  look?: 'raised' | 'light' | 'quiet' | 'soft' | 'grave' | 'flat' | 'plain'
  isWide?: boolean
  isSmall?: boolean
}

export function CustomButton({ children, onClick, look = 'raised', isWide, isSmall }: Props) {
  return (
    <Button
      className={`${styles.button} ${styles[look]} ${isWide ? styles.wide : ''} ${isSmall ? styles.small : ''}`}
      disabled={!onClick}
      onClick={() => onClick?.()}
    >
      {children}
    </Button>
  )
}
