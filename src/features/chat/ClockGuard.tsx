import { useEffect, useState, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { environment } from '@/platform/environment'
import styles from './ClockGuard.module.css'

const MOST_OFF = 60_000

/** Shows a screen only while the phone's clock is right: messages are known by their time. */
export function ClockGuard({ children }: { children: ReactNode }) {
  const [isOff, setOff] = useState(false)
  useEffect(() => {
    let isShown = true
    clockOffset().then(
      (offset) => isShown && setOff(Math.abs(offset) > MOST_OFF),
      // Without an answer the clock counts as right.
      () => {},
    )
    return () => void (isShown = false)
  }, [])
  return isOff ? <p className={styles.warning}>{t('clocktime')}</p> : children
}

/** By how many milliseconds the phone's clock is behind. */
async function clockOffset(): Promise<number> {
  const response = await fetch(environment('NETWORK_TIME_URL'), { cache: 'no-store' })
  const time: unknown = await response.json()
  return typeof time === 'number' ? time - Date.now() : 0
}
