import styles from './AudioWave.module.css'

interface Props {
  /** The loudness over time, each value up to 100. */
  levels: readonly number[]
  /** The height of the loudest bar, in px. */
  height: number
  spacing: number
  /** The share that has been played, from 0 to 1. */
  heard?: number
}

/** Draws a recording as bars in the colour of the surrounding text. The newest bars stay visible. */
export function AudioWave({ levels, height, spacing, heard = 1 }: Props) {
  const isAhead = (moment: number) => heard === 0 || heard < moment / levels.length
  return (
    <div className={styles.wave} style={{ height, gap: spacing }} aria-hidden="true">
      {levels.map((level, moment) => (
        <span
          key={moment}
          className={isAhead(moment) ? styles.ahead : undefined}
          style={{ height: (level * height) / 100 }}
        />
      ))}
    </div>
  )
}
