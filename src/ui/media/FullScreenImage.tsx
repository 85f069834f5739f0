import { arrowBack } from 'ionicons/icons'
import type { ReactNode } from 'react'
import { IonSpinner } from '../ionic/IonSpinner'
import { t } from '@/core/texts/translations'
import { dialogStack } from '../dialogs/dialogStack'
import { Icon } from '../pictures/Icon'
import { LoadFileImage } from '../pictures/LoadFileImage'
import { Picture } from '../pictures/Picture'
import { isPictureName } from '../pictures/pictures'
import styles from './FullScreenImage.module.css'
import { FullScreenPages } from './FullScreenPages'
import { SharpPicture } from './SharpPicture'

interface Pictures {
  /** Web addresses, names of the app's own pictures, or files. */
  pictures: readonly (string | Blob)[]
  initialIndex?: number
  /** Replaces a picture that can't be loaded. */
  errorView?: ReactNode
}

/** Shows pictures in full screen until the user goes back or swipes them away. */
export async function showFullScreenImage(pictures: Pictures): Promise<void> {
  await dialogStack.open((close) => <FullScreenImage {...pictures} onClose={() => close()} />, {
    form: 'page',
    label: t('picture'),
  })
}

function FullScreenImage(props: Pictures & { onClose: () => void }) {
  const { pictures, initialIndex, errorView, onClose } = props
  return (
    <div className={styles.page}>
      <FullScreenPages
        initialIndex={initialIndex}
        onClose={onClose}
        pages={pictures.map((picture, place) => (
          <OnePicture key={place} picture={picture} errorView={errorView} />
        ))}
      />
      <button type="button" className={styles.back} aria-label={t('back')} onClick={onClose}>
        <Icon icon={arrowBack} className="points-on" />
      </button>
    </div>
  )
}

function OnePicture({ picture, errorView }: { picture: string | Blob; errorView?: ReactNode }) {
  if (picture instanceof Blob) return <LoadFileImage file={picture} />
  if (isPictureName(picture)) return <Picture name={picture} />
  return (
    <SharpPicture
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
