import type { ReactNode } from 'react'
import styles from './ProgressRing.module.css'

const SIZE = 240
const LINE = 20
const RADIUS = (SIZE - LINE) / 2
const LENGTH = 2 * Math.PI * RADIUS

interface Props {
  /** From 0 to 1. */
  progress: number
  color: string
  /** Colour of the remaining part. */
  rest?: string
  /** Content inside the ring. */
  children: ReactNode
}

export function ProgressRing({ progress, color, rest = color, children }: Props) {
  const ring = { cx: SIZE / 2, cy: SIZE / 2, r: RADIUS, strokeWidth: LINE, fill: 'none' }
  return (
    <div className={styles.ring} style={{ width: SIZE, height: SIZE }}>
      <svg width={SIZE} height={SIZE} aria-hidden="true">
        <circle {...ring} stroke={rest} />
        {progress > 0 && (
          <circle
            {...ring}
            className={styles.progress}
            stroke={color}
            strokeLinecap="round"
            strokeDasharray={LENGTH}
            strokeDashoffset={LENGTH * (1 - progress)}
          />
        )}
      </svg>
      <div className={styles.inside}>{children}</div>
    </div>
  )
}
