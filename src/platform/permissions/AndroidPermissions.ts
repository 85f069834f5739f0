import { Geolocation } from '@capacitor/geolocation'
import { BatteryOptimization } from '@capawesome-team/capacitor-android-battery-optimization'
import { AndroidSettings, NativeSettings } from 'capacitor-native-settings'
import { followLifecycle } from '../device/lifecycle'
import { permissionDialogs } from './permissionDialogs'
import type { Permission, PermissionStatus, PhonePermissions } from './PhonePermissions'

type SystemQuestion = (
  name: string,
  tell: (answer: { hasPermission: boolean }) => void,
  fail: (error: unknown) => void,
) => void

declare global {
  interface Window {
    cordova?: {
      plugins: {
        permissions: Record<'checkPermission' | 'requestPermission', SystemQuestion>
      }
    }
  }
}

/** Photos and files are missing here: the system's own file chooser needs no permission. */
const systemNames: Partial<Record<Permission, string>> = {
  location: 'ACCESS_FINE_LOCATION',
  camera: 'CAMERA',
  microphone: 'RECORD_AUDIO',
  contacts: 'READ_CONTACTS',
  overlay: 'SYSTEM_ALERT_WINDOW',
}

/** The permissions of the app on an Android phone. */
export class AndroidPermissions implements PhonePermissions {
  /** Callers that want the same permission share a request, or a refusal would open the dialog again. */
  private readonly pending = new Map<Permission, Promise<{ status: PermissionStatus }>>()

  async check({ permission }: { permission: Permission }): Promise<{ status: PermissionStatus }> {
    return { status: await read(permission) }
  }

  request({ permission }: { permission: Permission }): Promise<{ status: PermissionStatus }> {
    const request =
      this.pending.get(permission) ??
      permissionDialogs
        .add(() => ask(permission))
        .then(() => this.check({ permission }))
        .finally(() => this.pending.delete(permission))
    this.pending.set(permission, request)
    return request
  }

  openSettings(): Promise<void> {
    return visit(() => NativeSettings.openAndroid({ option: AndroidSettings.ApplicationDetails }))
  }

  openLocationSettings(): Promise<void> {
    return visit(() => NativeSettings.openAndroid({ option: AndroidSettings.Location }))
  }
}

async function read(permission: Permission): Promise<PermissionStatus> {
  if (permission === 'batteryOptimisation') {
    const { enabled } = await BatteryOptimization.isBatteryOptimizationEnabled()
    return enabled ? 'denied' : 'granted'
  }
  const name = systemNames[permission]
  if (!name || (await put('checkPermission', name))) return 'granted'
  const isRoughlyKnown =
    permission === 'location' && (await put('checkPermission', 'ACCESS_COARSE_LOCATION'))
  return isRoughlyKnown ? 'limited' : 'denied'
}

async function ask(permission: Permission): Promise<void> {
  if (permission === 'batteryOptimisation')
    await visit(() => BatteryOptimization.requestIgnoreBatteryOptimization())
  else if (permission === 'overlay')
    await visit(() => put('requestPermission', systemNames.overlay!))
  else if (permission === 'location')
    // Newer phones ask only for the exact and the approximate location together. Rejects while the
    // phone's location is switched off for all apps.
    await Geolocation.requestPermissions({ permissions: ['location'] }).catch(() => {})
  else await put('requestPermission', systemNames[permission]!)
}

async function put(question: 'checkPermission' | 'requestPermission', name: string) {
  // Cordova calls listeners that are added later at once.
  await new Promise((resolve) => document.addEventListener('deviceready', resolve))
  return new Promise<boolean>((resolve, reject) =>
    window.cordova!.plugins.permissions[question](
      `android.permission.${name}`,
      ({ hasPermission }) => resolve(hasPermission),
      reject,
    ),
  )
}

/**
 * Opens a page of the system and resolves when the user is back. `open` itself resolves too early, or
 * never.
 */
function visit(open: () => Promise<unknown>): Promise<void> {
  return new Promise((resolve, reject) => {
    const stop = followLifecycle((state) => {
      if (state !== 'resumed') return
      stop()
      resolve()
    })
    open().catch((error: unknown) => {
      stop()
      reject(error as Error)
    })
  })
}
