import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showDualButtonDialog } from './DualButtonDialog'

/** Asks for the camera permission if needed, and resolves to whether the phone's camera can be opened now. */
export async function mayTakePhoto(): Promise<boolean> {
  if (!(await find('PermissionHelper').getCameraPermission())) return false
  // The camera opens only within five seconds after a tap, and the user may have taken longer to answer.
  if (navigator.userActivation.isActive) return true
  const question = { message: t('camera_ready'), confirm: t('take_from_camera') }
  return (await showDualButtonDialog(question)) === true
}
