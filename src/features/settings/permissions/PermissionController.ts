import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { followLifecycle } from '@/platform/device/lifecycle'
import { StateController } from '@/ui/controllers/StateController'
import type { PermissionModel } from './PermissionModel'
import { requestOverlayPermission } from './requestOverlayPermission'

/** The app's permissions and whether they are granted. */
export class PermissionController extends StateController {
  readonly permissions = allPermissions()

  /** Refreshes when the app returns, since permissions can change in the phone's settings. */
  override onInit(): void {
    super.onInit()
    this.refresh()
    this.atClose(followLifecycle((state) => state === 'resumed' && this.refresh()))
  }

  private refresh(): void {
    const helper = find('PermissionHelper')
    const syncing = helper.permissionStatusSync().then(() => helper.syncPermissionStatusToServer())
    inBackground('PermissionController', syncing)
  }
}

function allPermissions(): PermissionModel[] {
  const helper = find('PermissionHelper')
  return [
    {
      icon: 'permission-location',
      title: 'location',
      description: 'location_desc',
      isGranted: () => helper.locationGranted,
      request: () => helper.getLocationPermission(),
    },
    {
      icon: 'permission-contact',
      title: 'contacts',
      description: 'contact_list_desc',
      isGranted: () => helper.contactsGranted,
      request: () => helper.getContactsPermission(),
    },
    {
      icon: 'permission-media',
      title: 'media',
      description: 'media_desc',
      isGranted: () => helper.photoGrantedWrapper,
      request: () => helper.mediaPermissionWrapper(),
    },
    {
      icon: 'permission-camera',
      title: 'camera',
      description: 'camera_desc',
      isGranted: () => helper.cameraGranted,
      request: () => helper.getCameraPermission(),
    },
    {
      icon: 'permission-microphone',
      title: 'microphone',
      description: 'microphone_desc',
      isGranted: () => helper.microphoneGranted,
      request: () => helper.getMicrophonePermission(),
    },
    {
      icon: 'permission-overlay',
      title: 'screen_overlay',
      description: 'overlay_desc',
      isGranted: () => helper.overlayGranted,
      request: requestOverlayPermission,
    },
    {
      icon: 'permission-optimisation',
      title: 'battery_optimisation',
      description: 'battery_optimisation_desc',
      isGranted: () => helper.batteryOptimisationGranted,
      request: () => helper.getBatteryOptimisationPermission(),
    },
  ]
}
