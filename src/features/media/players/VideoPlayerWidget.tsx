import { pause, play } from 'ionicons/icons'
import { useCallback, useEffect, useRef, useState } from 'react'
import { t } from '@/core/texts/translations'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { FloatingButton } from '@/ui/media/FloatingButton'
import { pauseVoices } from '../voice/heard'
import styles from './players.module.css'
import { playFrom } from './playFrom'

interface Props {
  file: Blob
  /** Pauses the video while false. */
  isShown?: boolean
}

/** Shows a video that is stored on the phone, with a single button to play and pause it. */
export function VideoPlayerWidget({ file, isShown = true }: Props) {
  const player = useRef<HTMLVideoElement>(null)
  const [state, setState] = useState<'loading' | 'playing' | 'paused' | 'failed'>('loading')
  const open = useCallback(
    (element: HTMLVideoElement) => {
      player.current = element
      return playFrom(element, file)
    },
    [file],
  )
  useEffect(() => {
    if (!isShown) player.current?.pause()
  }, [isShown])
  if (state === 'failed') return <p className={styles.failed}>{t('invalidfile')}</p>
  const toggle = () => (state === 'playing' ? player.current!.pause() : player.current!.play())
  return (
    <div className={styles.local}>
      <video
        ref={open}
        className={styles.player}
        aria-label={t('nvm')}
        loop
        playsInline
        onLoadedData={() => setState('paused')}
        onPlay={() => {
          pauseVoices()
          setState('playing')
        }}
        onPause={() => setState('paused')}
        onError={() => setState('failed')}
      />
      {state === 'loading' ? (
        <IonSpinner name="lines" className={styles.loading} />
      ) : (
        <FloatingButton
          className={styles.button}
          icon={state === 'playing' ? pause : play}
          label={t(state === 'playing' ? 'pause' : 'play')}
          onClick={toggle}
        />
      )}
    </div>
  )
}
