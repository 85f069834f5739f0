import { useEffect, useEffectEvent, useState } from 'react'
import { hasPassed } from '@/core/dates/hasPassed'
import styles from './CountdownWidget.module.css'

interface Props {
  seconds: number
  onFinished: () => unknown
}

/** Counts down once a second and tells when it has come to the end. */
export function CountdownWidget(props: Props) {
  // Another time begins anew.
  return <Countdown key={props.seconds} {...props} />
}

function Countdown({ seconds, onFinished }: Props) {
  const [left, setLeft] = useState(Math.max(0, seconds))
  const finish = useEffectEvent(onFinished)

  useEffect(() => {
    if (seconds <= 0) return
    const start = Date.now()
    // Measured, not counted: a phone in a pocket slows its timers down. After the clock was put back
    // nobody waits for that time again.
    const timer = setInterval(() => {
      const isOver = hasPassed(seconds * 1000, start)
      const rest = isOver ? 0 : Math.max(0, seconds - Math.round((Date.now() - start) / 1000))
      setLeft(rest)
      if (rest > 0) return
      clearInterval(timer)
      finish()
    }, 1000)
    return () => clearInterval(timer)
  }, [seconds])

  return (
    <span role="timer" className={styles.time}>
      {asClock(left)}
    </span>
  )
}

/** 65 seconds read "1:05", an hour "1:00:00". */
export function asClock(seconds: number): string {
  const hours = Math.floor(seconds / 3600)
  const minutes = Math.floor((seconds % 3600) / 60)
  const parts = hours > 0 ? [hours, minutes, seconds % 60] : [minutes, seconds % 60]
  return parts.map((part, index) => (index ? String(part).padStart(2, '0') : part)).join(':')
}
