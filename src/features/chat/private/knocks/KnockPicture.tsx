import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { Picture } from '@/ui/pictures/Picture'
import { copyIn } from '../../messages/mediaCopies'
import { mediaOf } from '../../messages/mediaOf'
import { useMediaCopy } from '../../open/bubbles/useMediaCopy'

/** The picture of an answer, from this phone as long as it isn't anywhere else. */
export function KnockPicture({ message, label }: { message: ChatMessage; label: string }) {
  const copy = useMediaCopy(message)
  if (copy) return <LoadFileImage file={copy} label={label} />
  if (copyIn(message)) return null
  return (
    <CustomCachedNetworkImage
      address={mediaOf(message).location}
      label={label}
      placeholder={<IonSpinner name="lines" />}
      errorWidget={<Picture name="assets/images/img_not_available.jpeg" />}
    />
  )
}
