import type { ReactNode } from 'react'
import { Button } from './Button'
import styles from './CustomButton.module.css'

interface Props {
  children: ReactNode
  /** Without it the button is disabled. */
  onClick?: () => unknown
  /**
   * A light button is a raised one without its shadow, a quiet one has the colour of a field, a soft
   * one the accent on grey; a risky one leads to a loss, a grave one warns of it; an asking one does it
   * at this second tap; a good one leads to what is there already; flat and plain ones are text only.
   */
  look?:
    | 'raised'
    | 'light'
    | 'quiet'
    | 'soft'
    | 'risky'
    | 'grave'
    | 'asking'
    | 'good'
    | 'flat'
    | 'flatRisky'
    | 'plain'
  isWide?: boolean
  isSmall?: boolean
  /** Something has to happen first: the button stands back and does nothing. */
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
