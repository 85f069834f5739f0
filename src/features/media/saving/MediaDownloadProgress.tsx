import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import styles from './MediaDownloadProgress.module.css'

interface Props {
  saving: Promise<unknown>
  onEnd: () => void
}

/** The progress of a download to the phone's gallery. */
export const MediaDownloadProgress = observer(function MediaDownloadProgress({
  saving,
  onEnd,
}: Props) {
  const { downloadedPercent, totalSizeBytes } = find('DownloadInfoprovider')
  const megabytes = Math.round((totalSizeBytes / 1024 / 1000) * 100) / 100
  useEffect(() => void saving.then(() => onEnd()), [saving, onEnd])
  return (
    <div className={styles.progress} role="status">
      <svg viewBox="0 0 110 110" className={styles.ring} aria-hidden="true">
        <circle cx="55" cy="55" r="53" />
        <circle
          cx="55"
          cy="55"
          r="53"
          pathLength="100"
          strokeDasharray={`${downloadedPercent} 100`}
        />
      </svg>
      <span className={styles.percent}>{`${Math.floor(downloadedPercent)}%`}</span>
      <div className={styles.tile}>
        <strong>{t('downloading')}</strong>
        <span>{`${megabytes}  MB`}</span>
      </div>
    </div>
  )
})
