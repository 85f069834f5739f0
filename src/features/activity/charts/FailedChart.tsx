import { TryAgainButton } from '@/ui/states/TryAgainButton'
import styles from './FailedChart.module.css'

interface Props {
  /** Height of the chart in px, so that the page doesn't jump. */
  height: number
  onTryAgain: () => Promise<void>
}

/** Replaces a chart whose data couldn't be loaded. */
export function FailedChart({ height, onTryAgain }: Props) {
  return (
    <div className={styles.place} style={{ height }}>
      <TryAgainButton onTryAgain={onTryAgain} />
    </div>
  )
}
