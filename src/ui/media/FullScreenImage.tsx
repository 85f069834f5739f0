import { IonIcon } from '@ionic/react'
import { arrowBack } from 'ionicons/icons'
import { useState, type ReactNode } from 'react'
import { IonSpinner } from '../ionic/IonSpinner'
import { t } from '@/core/texts/translations'
import { dialogStack } from '../dialogs/dialogStack'
import { PageView } from '../lists/PageView'
import { CustomCachedNetworkImage } from '../pictures/CustomCachedNetworkImage'
import { LoadFileImage } from '../pictures/LoadFileImage'
import { Picture } from '../pictures/Picture'
import { isPictureName } from '../pictures/pictures'
import styles from './FullScreenImage.module.css'
import { usePictureGestures } from './usePictureGestures'

interface Pictures {
  /** Web addresses, names of the app's own pictures, or files. */
  pictures: readonly (string | Blob)[]
  initialIndex?: number
  /** Stands in for a picture that can't be loaded. */
  errorView?: ReactNode
}

/** Shows pictures over the whole screen until the user goes back or pushes them away. */
export async function showFullScreenImage(pictures: Pictures): Promise<void> {
  await dialogStack.open((close) => <FullScreenImage {...pictures} onClose={() => close()} />, {
    form: 'page',
    label: t('picture'),
  })
}

function FullScreenImage(props: Pictures & { onClose: () => void }) {
  const { pictures, initialIndex = 0, errorView, onClose } = props
  const [index, setIndex] = useState(initialIndex)
  const isGallery = pictures.length > 1
  const { drag, zoom, handlers } = usePictureGestures({
    // A gallery is also pushed sideways, so it holds on a little longer.
    closesAt: isGallery ? 0.2 : 0.1,
    onClose,
  })
  const isZoomed = zoom.scale > 1
  const dragged = Math.abs(drag) / window.innerHeight

  return (
    <div className={styles.page}>
      <div className={styles.background} style={{ opacity: 1 - dragged / 2 }} />
      <div
        {...handlers}
        className={`${styles.stage} ${drag === 0 ? styles.settling : ''}`}
        style={{
          touchAction: isZoomed || !isGallery ? 'none' : 'pan-x',
          transform: `translateY(${drag}px) scale(${isGallery ? 1 : 1 - dragged})`,
        }}
      >
        <PageView
          index={index}
          onChange={setIndex}
          isLocked={isZoomed}
          pages={pictures.map((picture, place) => (
            <div
              key={place}
              className={styles.picture}
              style={
                place === index
                  ? { transform: `translate(${zoom.x}px, ${zoom.y}px) scale(${zoom.scale})` }
                  : undefined
              }
            >
              <OnePicture picture={picture} errorView={errorView} />
            </div>
          ))}
        />
      </div>
      <button type="button" className={styles.back} aria-label={t('back')} onClick={onClose}>
        <IonIcon icon={arrowBack} aria-hidden="true" className="points-on" />
      </button>
    </div>
  )
}

function OnePicture({ picture, errorView }: { picture: string | Blob; errorView?: ReactNode }) {
  if (picture instanceof Blob) return <LoadFileImage file={picture} />
  if (isPictureName(picture)) return <Picture name={picture} />
  return (
    <CustomCachedNetworkImage
      address={picture}
      placeholder={<IonSpinner name="lines" className={styles.loading} />}
      errorWidget={
        errorView ?? (
          <Picture name="assets/images/img_not_available.jpeg" style={{ objectFit: 'cover' }} />
        )
      }
    />
  )
}
