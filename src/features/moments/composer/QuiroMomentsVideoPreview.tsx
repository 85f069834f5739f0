import { play } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useCallback, useRef, useState } from 'react'
import { t } from '@/core/texts/translations'
import { playFrom } from '@/features/media/players/playFrom'
import { pauseVoices } from '@/features/media/voice/heard'
import { FloatingButton } from '@/ui/media/FloatingButton'
import type { QuiroMomentsPostController } from './QuiroMomentsPostController'
import styles from './QuiroMomentsVideoPreview.module.css'

interface Props {
  controller: QuiroMomentsPostController
  film: File | string
}

/** The video in the composer, hidden until it has loaded. */
export const QuiroMomentsVideoPreview = observer(function QuiroMomentsVideoPreview(props: Props) {
  const { controller, film } = props
  const player = useRef<HTMLVideoElement>(null)
  const [isPlaying, setPlaying] = useState(false)
  const open = useCallback(
    (element: HTMLVideoElement) => {
      player.current = element
      return playFrom(element, film)
    },
    [film],
  )
  return (
    <div className={`${styles.frame} ${controller.isVideoReady ? '' : styles.away}`}>
      <video
        ref={open}
        aria-label={t('nvm')}
        playsInline
        preload="auto"
        onLoadedData={() => controller.showFilm()}
        onError={({ currentTarget }) =>
          currentTarget.hasAttribute('src') && controller.closeUnread()
        }
        onPlay={() => {
          pauseVoices()
          setPlaying(true)
        }}
        onPause={() => setPlaying(false)}
      />
      <FloatingButton
        className={`${styles.play} ${isPlaying ? styles.hidden : ''}`}
        icon={play}
        label={t('play')}
        onClick={() => player.current!.play()}
      />
    </div>
  )
})
