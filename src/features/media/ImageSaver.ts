import { Capacitor } from '@capacitor/core'
import { reportError } from '@/core/reportError'
import { saveToGallery } from '@/platform/device/saveToGallery'
import { rememberPicture } from './recentPictures'

/** Keeps pictures that were made in the app. */
export const ImageSaver = {
  /**
   * Saves a JPEG as a new picture of the phone's gallery. The answer is its path, or nothing when
   * the gallery refuses it. Any phone offers it among the recent pictures.
   */
  async save(bytes: BlobPart): Promise<string | undefined> {
    const picture = new File([bytes], `${Date.now()}.jpg`, { type: 'image/jpeg' })
    rememberPicture(picture)
    if (!Capacitor.isNativePlatform()) return undefined
    try {
      return await saveToGallery(picture)
    } catch (error) {
      reportError('ImageSaver.save', error)
      return undefined
    }
  },
}
