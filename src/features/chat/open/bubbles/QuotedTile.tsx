import { mic, play } from 'ionicons/icons'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { Icon } from '@/ui/pictures/Icon'
import { NotAvailable } from '@/ui/pictures/NotAvailable'
import { readMedia } from '../../messages/messageContent'
import styles from './QuotedTile.module.css'

const { image, video, doc, audio, location: place, contact } = MessageType

/** A small square that shows the kind of a quoted message. Texts have none. */
export function QuotedTile({ message: { type, content } }: { message: ChatMessage }) {
  if (type === image) {
    const { location } = readMedia(content)
    return (
      <span className={styles.tile}>
        <CustomCachedNetworkImage
          address={location}
          width={56}
          height={56}
          errorWidget={<NotAvailable />}
        />
      </span>
    )
  }
  if (type === video) return <Sign look="video" icon={play} />
  if (type === doc || type === audio) return <Sign look="voice" icon={mic} />
  if (type === place) return <Sign look="place" />
  return type === contact ? <Sign look="contact" /> : null
}

function Sign({ look, icon }: { look: 'video' | 'voice' | 'place' | 'contact'; icon?: string }) {
  return <span className={`${styles.tile} ${styles[look]}`}>{icon && <Icon icon={icon} />}</span>
}
