import { TryAgainButton } from '@/ui/states/TryAgainButton'
import styles from './FailedChart.module.css'

interface Props {
  /** That of the chart. */
  height: number
  onTryAgain: () => Promise<void>
}

/** In place of a chart that couldn't be read. */
export function FailedChart({ height, onTryAgain }: Props) {
  return (
    <div className={styles.place} style={{ height }}>
      <TryAgainButton onTryAgain={onTryAgain} />
    </div>
  )
}
