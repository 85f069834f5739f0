import { useEffect, useState, type ReactNode } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import styles from './ClockGuard.module.css'

const MOST_OFF = 60_000

/** Shows its content only while the phone's clock is right, since message ids contain the time. */
export function ClockGuard({ children }: { children: ReactNode }) {
  const [isOff, setOff] = useState(false)
  useEffect(() => {
    let isShown = true
    const measure = async () => {
      const offset = await find('NetworkTime').measure()
      if (isShown) setOff(Math.abs(offset) > MOST_OFF)
    }
    void measure()
    return () => void (isShown = false)
  }, [])
  return isOff ? <p className={styles.warning}>{t('clocktime')}</p> : children
}
