import { find } from '@/core/registry'
import { requestOverlayPermission } from './requestOverlayPermission'

/**
 * Asks for what calls need while another app is open. Users who refuse aren't asked at each start: the app
 * works without it, and they find it on the page "Permissions".
 */
export async function requestCallPermissions(): Promise<void> {
  const [permissions, storage] = [find('PermissionHelper'), find('LocalStorage')]
  if (!storage.hasAskedForCalls) {
    // One after the other, since each leads to a page of the phone's settings.
    await requestOverlayPermission()
    await permissions.getBatteryOptimisationPermission()
    await storage.setHasAskedForCalls()
  }
  await permissions.permissionStatusSync()
  permissions.syncPermissionStatusToServer()
}
