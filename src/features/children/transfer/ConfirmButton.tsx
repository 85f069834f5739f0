import { useState, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import styles from './ConfirmButton.module.css'

interface Props {
  children: ReactNode
  onConfirm: () => unknown
}

/** Needs two taps: the first one turns its text into "Confirm". */
export function ConfirmButton({ children, onConfirm }: Props) {
  const [isAsking, setAsking] = useState(false)
  return (
    <Button
      className={`${styles.button} ${isAsking ? styles.asking : ''}`}
      onClick={() => (isAsking ? onConfirm() : setAsking(true))}
    >
      {isAsking ? t('confirm') : children}
    </Button>
  )
}
