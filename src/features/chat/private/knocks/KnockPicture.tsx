import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { SharpPicture } from '@/ui/media/SharpPicture'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { NotAvailable } from '@/ui/pictures/NotAvailable'
import { useMedia } from '../../open/bubbles/useMedia'

interface Props {
  message: ChatMessage
  label: string
  /** Whether the picture fills the screen. */
  isLarge?: boolean
}

/** The picture of an answer. Uses the phone's copy until the picture is uploaded. */
export function KnockPicture({ message, label, isLarge }: Props) {
  const { source } = useMedia(message)
  if (!source) return null
  if (source instanceof Blob) return <LoadFileImage file={source} label={label} />
  const NetworkImage = isLarge ? SharpPicture : CustomCachedNetworkImage
  return (
    <NetworkImage
      address={source}
      label={label}
      placeholder={<IonSpinner name="lines" />}
      errorWidget={<NotAvailable />}
    />
  )
}
