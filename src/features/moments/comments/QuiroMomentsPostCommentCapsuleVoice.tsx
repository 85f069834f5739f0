import { pause, play } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { AudioWave } from '@/features/media/voice/AudioWave'
import { Button } from '@/ui/form/Button'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { Icon } from '@/ui/pictures/Icon'
import { levelsOf } from '../readComment'
import styles from './QuiroMomentsPostCommentCapsule.module.css'
import { useClip } from './useClip'

interface Props {
  address: string
  audiowaves?: string
}

/** Plays a voice comment and shows its progress. */
export const QuiroMomentsPostCommentCapsuleVoice = observer(function Voice(props: Props) {
  const { player, button, toggle } = useClip(props.address)
  const isPlaying = player.state === 'playing'
  return (
    <span className={styles.voice}>
      <Button
        ref={button}
        className={styles.play}
        aria-label={t(isPlaying ? 'pause' : 'play')}
        onClick={toggle}
      >
        {player.isLoading ? (
          <IonSpinner name="lines-small" />
        ) : (
          <Icon icon={isPlaying ? pause : play} />
        )}
      </Button>
      <AudioWave
        levels={levelsOf(props.audiowaves)}
        height={20}
        spacing={1.5}
        heard={player.progress}
      />
    </span>
  )
})
