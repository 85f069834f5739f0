import { pause, play } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import { useClip } from './useClip'
import styles from './VoiceCaptionWidget.module.css'

/** Plays the voice caption of a picture, with three turning blobs behind the button. */
export const VoiceCaptionWidget = observer(function VoiceCaptionWidget(props: { address: string }) {
  const { player, button, toggle } = useClip(props.address)
  const isPlaying = player.state === 'playing'
  const isHeard = player.isLoading || player.state !== 'stopped'
  return (
    <Button
      ref={button}
      className={`${styles.caption} ${isHeard ? styles.heard : ''}`}
      aria-label={t(isPlaying ? 'pause' : 'play')}
      onClick={toggle}
    >
      {COLOURS.map((colour) => (
        <span key={colour} className={styles.sphere}>
          <span style={{ background: colour }} />
        </span>
      ))}
      <Icon icon={isPlaying ? pause : play} />
    </Button>
  )
})

const COLOURS = ['#0092ff', '#4ac7b7', '#ffffff']
