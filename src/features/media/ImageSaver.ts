import { Capacitor } from '@capacitor/core'
import { reportError } from '@/core/reportError'
import { saveToGallery } from '@/platform/device/saveToGallery'
import { rememberPicture } from './recentPictures'

/** Saves pictures taken in the app. */
export const ImageSaver = {
  /**
   * Saves a JPEG to the phone's gallery and to the recent pictures. Resolves to its path, or to
   * nothing when the gallery refuses it.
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
