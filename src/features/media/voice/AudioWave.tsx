import styles from './AudioWave.module.css'

interface Props {
  /** How loud it was from moment to moment, each up to 100. */
  levels: readonly number[]
  /** Of a bar at its loudest. */
  height: number
  spacing: number
  /** How much has been heard, from 0 to 1, of a voice that is being played. */
  heard?: number
}

/** Draws a voice as bars, in the colour of the text around them; the newest stay in view. */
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
