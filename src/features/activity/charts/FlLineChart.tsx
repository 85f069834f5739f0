import { observer } from 'mobx-react-lite'
import { useState, type PointerEvent } from 'react'
import { t } from '@/core/texts/translations'
import styles from './FlLineChart.module.css'

const HEIGHT = 208
const ABOVE = 24
const TITLES = 30
const FLOOR = HEIGHT - TITLES
const HIGHEST = 180
const LEVELS = [30, 60, 90, 120, 150, 180]
/** Number of readings that fit on the screen. */
const ON_SCREEN = 6

/** One reading: its value, and the text below it. */
export interface ChartData {
  y: number
  label: string
}

/** A line chart that scrolls sideways. Touching a reading shows its value. */
export const FlLineChart = observer(function FlLineChart({ points }: { points: ChartData[] }) {
  const [touched, setTouched] = useState<number>()
  if (points.length === 0) return <p className={styles.nothing}>{t('no_data')}</p>

  const width = (innerWidth * Math.max(3, points.length)) / ON_SCREEN
  const step = width / Math.max(1, points.length)
  const placed = points.map(({ y, label }, index) => ({
    x: (index + 0.5) * step,
    y: heightOf(y),
    value: y,
    label,
  }))
  const touch = ({ currentTarget, clientX }: PointerEvent<SVGElement>) => {
    const place = Math.floor((clientX - currentTarget.getBoundingClientRect().left) / step)
    setTouched(Math.min(points.length - 1, Math.max(0, place)))
  }
  const chosen = touched === undefined ? undefined : placed[touched]
  return (
    <div className={styles.chart}>
      <svg width={42} height={HEIGHT} aria-hidden="true">
        {LEVELS.map((level) => (
          <text key={level} className={styles.level} x={34} y={heightOf(level) + 5}>
            {level}
          </text>
        ))}
      </svg>
      <div className={styles.scroller}>
        <svg
          width={width}
          height={HEIGHT}
          role="img"
          aria-label={placed.map(({ label, value }) => `${label}: ${value}`).join(', ')}
          onPointerDown={touch}
        >
          {LEVELS.map((level) => (
            <line
              key={level}
              className={styles.grid}
              x2={width}
              y1={heightOf(level)}
              y2={heightOf(level)}
            />
          ))}
          <line className={styles.floor} x2={width} y1={FLOOR} y2={FLOOR} />
          <polyline
            className={styles.line}
            // The last point is repeated, so that a single reading shows as a dot.
            points={[...placed, placed.at(-1)!].map(({ x, y }) => `${x},${y}`).join(' ')}
          />
          {placed.map(({ x, label }, index) => (
            <text key={index} className={styles.label} x={x} y={HEIGHT - 8}>
              {label}
            </text>
          ))}
          {chosen && <Reading {...chosen} width={width} />}
        </svg>
      </div>
    </div>
  )
})

/** Values outside the scale are drawn at its edge. */
function heightOf(value: number): number {
  const part = Math.min(HIGHEST, Math.max(0, value)) / HIGHEST
  return FLOOR - part * (FLOOR - ABOVE)
}

function Reading(props: { x: number; y: number; value: number; width: number }) {
  const { x, y, value, width } = props
  const signX = Math.min(width - 34, Math.max(34, x))
  const signY = y > 76 ? y - 58 : y + 20
  return (
    <g aria-hidden="true">
      <line className={styles.mark} x1={x} x2={x} y1={ABOVE} y2={FLOOR} />
      <circle className={styles.dot} cx={x} cy={y} r={12} />
      <rect className={styles.sign} x={signX - 30} y={signY} width={60} height={38} rx={8} />
      <text className={styles.value} x={signX} y={signY + 16}>
        {Math.round(value)}
      </text>
      <text className={styles.value} x={signX} y={signY + 31}>
        BPM
      </text>
    </g>
  )
}
