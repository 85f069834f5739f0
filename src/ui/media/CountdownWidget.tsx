import { useEffect, useEffectEvent, useState } from 'react'
import { hasPassed } from '@/core/dates/hasPassed'
import styles from './CountdownWidget.module.css'

interface Props {
  seconds: number
  onFinished: () => unknown
}

/** Counts down each second, and reports the end. */
export function CountdownWidget(props: Props) {
  // A new time starts a new countdown.
  return <Countdown key={props.seconds} {...props} />
}

function Countdown({ seconds, onFinished }: Props) {
  const [left, setLeft] = useState(Math.max(0, seconds))
  const finish = useEffectEvent(onFinished)

  useEffect(() => {
    if (seconds <= 0) return
    const start = Date.now()
    // Uses the clock, since phones slow timers down in the background. If the clock is set back, the
    // countdown ends instead of starting over.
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

/** 65 seconds are "1:05", an hour is "1:00:00". */
export function asClock(seconds: number): string {
  const hours = Math.floor(seconds / 3600)
  const minutes = Math.floor((seconds % 3600) / 60)
  const parts = hours > 0 ? [hours, minutes, seconds % 60] : [minutes, seconds % 60]
  return parts.map((part, index) => (index ? String(part).padStart(2, '0') : part)).join(':')
}
