import { find } from '@/core/registry'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { MediaPickerArguments } from './MediaPickerController'
import type { PickedMedia } from './PickedMedia'

/** Opens the camera with the gallery beside it. Ends with nothing when the user took none. */
export async function pickMedia(
  options: MediaPickerArguments = {},
): Promise<PickedMedia | undefined> {
  const permissions = find('PermissionHelper')
  const isAllowed = [
    await permissions.mediaPermissionWrapper(),
    await permissions.getCameraPermission(),
    await permissions.getMicrophonePermission(),
  ].every(Boolean)
  if (isAllowed) return find('Navigator').open('/AllinOneCameraGalleryImageVideoPicker', options)
  ToastUtils.showToastAlert('Permission not granted')
  return undefined
}
