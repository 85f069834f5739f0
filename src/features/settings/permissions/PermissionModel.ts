import type { TextKey } from '@/core/texts/TextKey'
import type { PictureName } from '@/ui/pictures/pictures'

/** A permission that the user can grant. */
export interface PermissionModel {
  icon: PictureName
  title: TextKey
  /** Why the app needs it. */
  description: TextKey
  isGranted: () => boolean
  request: () => Promise<unknown>
}
