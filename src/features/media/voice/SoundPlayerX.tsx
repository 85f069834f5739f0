import { pause, play } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { t } from '@/core/texts/translations'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { Icon } from '@/ui/pictures/Icon'
import { minutesAndSeconds } from './minutesAndSeconds'
import { playerOf } from './playerOf'
import styles from './SoundPlayerX.module.css'

interface Props {
  source?: string | Blob
  /** With a name, playback continues after the player is unmounted, until `endVoices`. */
  name?: string
}

/** A small player for a voice message, in the colour of the surrounding text. */
export const SoundPlayerX = observer(function SoundPlayerX({ source, name }: Props) {
  const [player] = useState(() => playerOf(name))
  useEffect(() => {
    if (source) player.updateUrl(source)
  }, [player, source])
  useEffect(() => () => player.leave(), [player])

  const isPlaying = player.state === 'playing'
  return (
    <div className={styles.player}>
      <button
        type="button"
        className={`icon-button ${styles.button}`}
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
          <Icon icon={isPlaying ? pause : play} />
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
