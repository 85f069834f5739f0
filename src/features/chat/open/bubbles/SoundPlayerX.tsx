import { IonIcon, IonSpinner } from '@ionic/react'
import { pause, play } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { t } from '@/core/texts/translations'
import { useChat } from '../useChat'
import styles from './SoundPlayerX.module.css'
import { SoundPlayerXController } from './SoundPlayerXController'

/** The small player in a voice message. */
export const SoundPlayerX = observer(function SoundPlayerX(props: { source?: string | Blob }) {
  const { source } = props
  const { messageController } = useChat()
  const [player] = useState(() => new SoundPlayerXController(messageController))
  useEffect(() => {
    if (source) player.updateUrl(source)
  }, [player, source])
  useEffect(() => () => player.close(), [player])

  const isPlaying = player.state === 'playing'
  return (
    <div className={styles.player}>
      <button
        type="button"
        className={styles.button}
        disabled={!source}
        aria-label={t(isPlaying ? 'pause' : 'play')}
        onClick={(event) => {
          event.stopPropagation()
          void player.playOrPause()
        }}
      >
        {player.isLoading ? (
          <IonSpinner name="lines-small" />
        ) : (
          <IonIcon icon={isPlaying ? pause : play} aria-hidden="true" />
        )}
      </button>
      <span className={styles.bar} aria-hidden="true">
        <span style={{ width: `${player.progress * 100}%` }} />
      </span>
      <span className={styles.time}>
        {printDuration(player.state === 'stopped' ? player.duration : player.position)}
      </span>
    </div>
  )
})

/** Minutes and seconds; hours are left out. */
function printDuration(seconds: number): string {
  const parts = [Math.floor(seconds / 60) % 60, Math.floor(seconds) % 60]
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}
