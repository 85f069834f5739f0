import { cameraReverseOutline, close, imagesOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useRef, useState } from 'react'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { lazily } from '@/ui/page/lazily'
import { useArgument, useBackButton, usePage } from '@/ui/page/PageContext'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import styles from './AllinOneCameraGalleryImageVideoPicker.module.css'
import { Shutter } from './film/Shutter'
import { leaveCamera } from './leaveCamera'
import { MediaPickerController, type MediaPickerArguments } from './MediaPickerController'
import type { PickedMedia } from './PickedMedia'
import { recentPictures } from './recentPictures'
import { minutesAndSeconds } from './voice/minutesAndSeconds'

declare module '@/core/routes' {
  interface RouteArguments {
    '/AllinOneCameraGalleryImageVideoPicker': MediaPickerArguments
  }
  interface RouteResults {
    '/AllinOneCameraGalleryImageVideoPicker': PickedMedia
  }
}

/** Loaded while the camera starts. */
const loadEditor = async () => (await import('./photo/PhotoEditor')).PhotoEditor
const PhotoEditor = lazily(loadEditor)

/** The camera and gallery page. */
export const AllinOneCameraGalleryImageVideoPicker = observer(function Picker() {
  const options = useArgument('/AllinOneCameraGalleryImageVideoPicker')
  const page = usePage()
  const controller = useController(() => new MediaPickerController(options, page))
  const { picture } = controller
  useBackButton(controller.mayLeave)
  useEffect(() => void loadEditor(), [])
  return (
    <div className={styles.page}>
      {picture ? (
        <PhotoEditor
          file={picture}
          onClose={leaveCamera}
          onDone={(edited) => controller.finish([edited])}
        />
      ) : (
        <Camera controller={controller} />
      )}
    </div>
  )
})

const Camera = observer(function Camera({ controller }: { controller: MediaPickerController }) {
  const { camera, cameras, options, shutter } = controller
  const video = useRef<HTMLVideoElement>(null)
  const { stream } = camera
  /** The stream that has delivered a frame. Before that, no picture can be taken. */
  const [shownStream, setShownStream] = useState<MediaStream>()
  const play = useCallback(
    (element: HTMLVideoElement | null) => {
      video.current = element
      if (element && stream) element.srcObject = stream
    },
    [stream],
  )
  const isFilming = shutter.seconds !== undefined
  const hasGallery = options.kkResContent === undefined
  return (
    <>
      <header className={styles.header} inert={controller.holdsFilm}>
        <RoundButton icon={close} label={t('close')} onClick={leaveCamera} />
      </header>
      <div className={styles.view}>
        {stream && (
          <video
            ref={play}
            autoPlay
            playsInline
            muted
            onLoadedData={() => setShownStream(stream)}
            className={camera.side === 'user' ? styles.mirrored : undefined}
          />
        )}
        {camera.failure && <p>{t(camera.failure)}</p>}
      </div>
      {hasGallery && recentPictures.length > 0 && (
        <div
          className={styles.recent}
          aria-label={t('recent_pictures')}
          role="group"
          inert={isFilming}
        >
          {recentPictures.map((file, place) => (
            <button
              key={`${file.name} ${file.lastModified}`}
              type="button"
              aria-label={`${t('nim')} ${place + 1}`}
              onClick={() => controller.editPhoto(file)}
            >
              <LoadFileImage file={file} />
            </button>
          ))}
        </div>
      )}
      <p className={styles.hint} role={isFilming ? 'timer' : undefined}>
        {isFilming ? minutesAndSeconds(shutter.seconds!) : t('hold_to_film')}
      </p>
      <footer className={styles.footer}>
        {hasGallery && !isFilming ? (
          <RoundButton
            icon={imagesOutline}
            label={t('choose_from_gallery')}
            onClick={() => controller.chooseFromGallery()}
          />
        ) : (
          <span />
        )}
        <Shutter
          shutter={shutter}
          camera={shownStream === stream ? stream : undefined}
          onTap={() => controller.take(video.current!)}
        />
        {cameras.length > 1 && !isFilming ? (
          <RoundButton
            icon={cameraReverseOutline}
            label={t('switch_camera')}
            onClick={() => camera.flip()}
          />
        ) : (
          <span />
        )}
      </footer>
    </>
  )
})

function RoundButton(props: { icon: string; label: string; onClick: () => unknown }) {
  return (
    <Button className={styles.button} aria-label={props.label} onClick={() => props.onClick()}>
      <Icon icon={props.icon} />
    </Button>
  )
}
