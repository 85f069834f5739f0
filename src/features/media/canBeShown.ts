import { openPicture } from '@/platform/device/openPicture'

/** Whether the phone can read the picture; an ending in a name proves nothing. */
export function canBeShown(picture: Blob): Promise<boolean> {
  return openPicture(picture).then(
    () => true,
    () => false,
  )
}
