import { close, pause, play, volumeHigh, volumeMute } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { minutesAndSeconds } from '@/features/media/voice/minutesAndSeconds'
import { useController } from '@/ui/controllers/useController'
import { Button } from '@/ui/form/Button'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { FloatingButton } from '@/ui/media/FloatingButton'
import { useArgument } from '@/ui/page/PageContext'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Icon } from '@/ui/pictures/Icon'
import { FilmScreen } from './FilmScreen'
import styles from './FullScreenVideoQuiroMoment.module.css'
import { FullScreenVideoController } from './FullScreenVideoController'

/** px that dismiss the video when a finger moves them from one touch event to the next. */
const PUSH = 20

const goBack = () => find('Navigator').back()

/** A post's video in full screen. */
export const FullScreenVideoQuiroMoment = observer(function FullScreenVideoQuiroMoment() {
  const args = useArgument('/fullscreenvideoquiromoment')
  const controller = useController(() => new FullScreenVideoController(args))
  const { film, showMediaControls } = controller
  const finger = useRef<number>(undefined)
  return (
    <div
      className={`${styles.page} ${showMediaControls ? '' : styles.quiet}`}
      onClick={() => controller.showControls()}
      onTouchStart={({ touches }) => void (finger.current = touches[0]!.clientY)}
      onTouchMove={({ touches }) => {
        const before = finger.current
        const now = touches[0]!.clientY
        finger.current = now
        if (before === undefined || Math.abs(now - before) <= PUSH) return
        finger.current = undefined
        void goBack()
      }}
      onTouchEnd={() => void (finger.current = undefined)}
    >
      <FilmScreen film={film} className={styles.screen} />
      {film.isReady ? (
        <FloatingButton
          className={`${styles.play} ${styles.control}`}
          icon={film.isPlaying ? pause : play}
          label={t(film.isPlaying ? 'pause' : 'play')}
          onClick={() => controller.toggle()}
        />
      ) : (
        <IonSpinner name="lines" className={styles.loading} aria-label={t('loading')} />
      )}
      <FullScreenVideoFloatingAppBar {...args} />
      <FullScreenVideoControls controller={controller} />
    </div>
  )
})

function FullScreenVideoFloatingAppBar(props: {
  avatar: string
  fullname: string
  userName: string
}) {
  const { avatar, fullname, userName } = props
  return (
    <header className={`${styles.bar} ${styles.control}`}>
      <CustomAvatar size={40} avatar={avatar} />
      <div className={styles.names}>
        <strong>
          <bdi className="cut">{fullname}</bdi>
        </strong>
        <bdi>@{userName}</bdi>
      </div>
      <Button className="icon-button" aria-label={t('close')} onClick={goBack}>
        <Icon icon={close} />
      </Button>
    </header>
  )
}

const FullScreenVideoControls = observer(function FullScreenVideoControls(props: {
  controller: FullScreenVideoController
}) {
  const { controller } = props
  const { volume, position, duration } = controller.film
  const isSilent = volume === 0
  return (
    <footer
      className={`${styles.controls} ${styles.control}`}
      onTouchMove={(event) => event.stopPropagation()}
    >
      <Button
        className="icon-button"
        aria-label={t(isSilent ? 'unmutenotifications' : 'mutenotifications')}
        onClick={() => controller.toggleSound()}
      >
        <Icon icon={isSilent ? volumeMute : volumeHigh} />
      </Button>
      <input
        type="range"
        aria-label={t('nvm')}
        min={0}
        max={duration || 1}
        step={0.001}
        value={position}
        onPointerDown={() => controller.film.pause()}
        onChange={({ target }) => controller.seek(target.valueAsNumber)}
      />
      <time dir="ltr">
        {minutesAndSeconds(position)} / {minutesAndSeconds(duration)}
      </time>
    </footer>
  )
})
