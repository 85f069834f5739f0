import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { MediaPickerArguments } from './MediaPickerController'
import type { PickedMedia } from './PickedMedia'

/**
 * Opens the camera and gallery page. Resolves to undefined if the user closes it. In groups it also
 * opens without the camera permission, for the gallery.
 */
export async function pickMedia(
  options: MediaPickerArguments = {},
  { isForGroup = false } = {},
): Promise<PickedMedia | undefined> {
  if (isForGroup || (await mayDoAll()))
    return find('Navigator').open('/AllinOneCameraGalleryImageVideoPicker', options)
  ToastUtils.showToastAlert(t('Permission not granted'))
  return undefined
}

async function mayDoAll(): Promise<boolean> {
  const permissions = find('PermissionHelper')
  return [
    await permissions.mediaPermissionWrapper(),
    await permissions.getCameraPermission(),
    await permissions.getMicrophonePermission(),
  ].every(Boolean)
}
