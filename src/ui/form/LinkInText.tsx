import type { ReactNode } from 'react'
import { Button } from './Button'
import styles from './LinkInText.module.css'

interface Props {
  children: ReactNode
  onClick: () => unknown
}

/** A button inside a sentence that looks like a link. */
export const LinkInText = ({ children, onClick }: Props) => (
  <Button className={styles.link} onClick={onClick}>
    {children}
  </Button>
)
