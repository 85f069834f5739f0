import type { TextKey } from '@/core/texts/TextKey'
import type { PictureName } from '@/ui/pictures/pictures'

/** One thing that the phone's owner may let the app do. */
export interface PermissionModel {
  icon: PictureName
  title: TextKey
  /** Why the app wants it. */
  description: TextKey
  isGranted: () => boolean
  request: () => Promise<unknown>
}
