import { openPicture } from '@/platform/device/openPicture'

/** Whether the phone can decode the picture, whatever its file name says. */
export function canBeShown(picture: Blob): Promise<boolean> {
  return openPicture(picture).then(
    () => true,
    () => false,
  )
}
