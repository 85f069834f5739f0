import { IonIcon } from '@ionic/react'
import { pause, play } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { t } from '@/core/texts/translations'
import { minutesAndSeconds } from './minutesAndSeconds'
import styles from './SoundPlayerX.module.css'
import { SoundPlayerXController } from './SoundPlayerXController'
import { IonSpinner } from '@/ui/ionic/IonSpinner'

/** The small player of a voice, in the colour of the text around it. */
export const SoundPlayerX = observer(function SoundPlayerX(props: { source?: string | Blob }) {
  const { source } = props
  const [player] = useState(() => new SoundPlayerXController())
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
        {minutesAndSeconds(player.state === 'stopped' ? player.duration : player.position)}
      </span>
    </div>
  )
})
