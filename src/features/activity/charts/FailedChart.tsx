import { reaction } from 'mobx'
import { useEffect } from 'react'
import { t } from '@/core/texts/translations'
import { isOffline } from '@/platform/isOffline'
import { CustomButton } from '@/ui/form/CustomButton'
import styles from './FailedChart.module.css'

interface Props {
  /** That of the chart. */
  height: number
  onTryAgain: () => Promise<void>
}

/** In place of a chart that couldn't be read, until somebody taps or the line is back. */
export function FailedChart({ height, onTryAgain }: Props) {
  useEffect(() => reaction(isOffline, (isGone) => isGone || void onTryAgain()))
  return (
    <div className={styles.place} style={{ height }}>
      <CustomButton look="quiet" onClick={onTryAgain}>
        {t('touch_screen_to_try_again')}
      </CustomButton>
    </div>
  )
}
