import { find } from '@/core/registry'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { MediaPickerArguments } from './MediaPickerController'

/** Opens the camera with the gallery beside it. Ends with the pictures, small enough to be sent. */
export async function takePictures(options: MediaPickerArguments = {}): Promise<File[]> {
  const permissions = find('PermissionHelper')
  const isAllowed = [
    await permissions.mediaPermissionWrapper(),
    await permissions.getCameraPermission(),
    await permissions.getMicrophonePermission(),
  ].every(Boolean)
  if (!isAllowed) {
    ToastUtils.showToastAlert('Permission not granted')
    return []
  }
  return (await find('Navigator').open('/AllinOneCameraGalleryImageVideoPicker', options)) ?? []
}
