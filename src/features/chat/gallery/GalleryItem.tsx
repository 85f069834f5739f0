import { t } from '@/core/texts/translations'
import { ChewieVideoPlayer } from '@/features/media/players/ChewieVideoPlayer'
import { FirstFrame } from '@/features/media/players/FirstFrame'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { SharpPicture } from '@/ui/media/SharpPicture'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { NotAvailable } from '@/ui/pictures/NotAvailable'
import { readMedia } from '../messages/messageContent'
import { useMedia } from '../open/bubbles/useMedia'
import styles from './ChatGalleryViewer.module.css'

interface Props {
  message: ChatMessage
  /** The message was deleted while the gallery was open. */
  isGone: boolean
  isShown: boolean
}

/** One picture or video on a page of its own. Only the video on screen plays. */
export function GalleryItem({ message, isGone, isShown }: Props) {
  const { source, isLost } = useMedia(message)
  const { location } = readMedia(message.content)
  if (isGone) return <p className={styles.gone}>{t('msgdeleted')}</p>
  if (isLost) return <NotAvailable />
  if (source === undefined) return <Loading />
  if (message.type === MessageType.video) {
    if (isShown) return <ChewieVideoPlayer source={source} />
    return <FirstFrame name={location} source={source} />
  }
  if (source instanceof Blob) return <LoadFileImage file={source} label={t('nim')} />
  return (
    <SharpPicture
      address={source}
      label={t('nim')}
      placeholder={<Loading />}
      errorWidget={<NotAvailable />}
    />
  )
}

const Loading = () => <IonSpinner name="lines" className={styles.loading} />
