import { Geolocation } from '@capacitor/geolocation'
import { BatteryOptimization } from '@capawesome-team/capacitor-android-battery-optimization'
import { AndroidSettings, NativeSettings } from 'capacitor-native-settings'
import { followLifecycle } from '../device/lifecycle'
import { permissionDialogs } from './permissionDialogs'
import type { Permission, PermissionStatus, PhonePermissions } from './PhonePermissions'

type SystemQuestion = (
  names: string | string[],
  tell: (answer: { hasPermission: boolean }) => void,
  fail: (error: unknown) => void,
) => void

declare global {
  interface Window {
    cordova?: {
      plugins: {
        permissions: Record<'checkPermission' | 'requestPermissions', SystemQuestion>
      }
    }
  }
}

const EXACT_LOCATION = 'android.permission.ACCESS_FINE_LOCATION'
const ROUGH_LOCATION = 'android.permission.ACCESS_COARSE_LOCATION'

/** Photos and files are missing here: the system's own file chooser needs no permission. */
const systemNames: Partial<Record<Permission, string>> = {
  location: EXACT_LOCATION,
  camera: 'android.permission.CAMERA',
  microphone: 'android.permission.RECORD_AUDIO',
  contacts: 'android.permission.READ_CONTACTS',
  overlay: 'android.permission.SYSTEM_ALERT_WINDOW',
}

/** The permissions of the app on an Android phone. */
export class AndroidPermissions implements PhonePermissions {
  /** Callers that want the same permission share a request, or a refusal would open the dialog again. */
  private readonly pending = new Map<Permission, Promise<{ status: PermissionStatus }>>()
  private locationQuestion?: Promise<void>

  async check({ permission }: { permission: Permission }): Promise<{ status: PermissionStatus }> {
    return { status: await read(permission) }
  }

  request({ permission }: { permission: Permission }): Promise<{ status: PermissionStatus }> {
    const request =
      this.pending.get(permission) ??
      permissionDialogs
        // An error counts as a refusal.
        .add(() => ask(permission).catch(() => {}))
        .then(() => this.check({ permission }))
        .finally(() => this.pending.delete(permission))
    this.pending.set(permission, request)
    return request
  }

  requestLocationService(): Promise<void> {
    // Only a reading makes Android ask. It fails at once on phones that can't ask.
    const read = () => Geolocation.getCurrentPosition({ timeout: 1 })
    return (this.locationQuestion ??= visit(read).catch(() => {}))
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
  const isRoughlyKnown = permission === 'location' && (await put('checkPermission', ROUGH_LOCATION))
  return isRoughlyKnown ? 'limited' : 'denied'
}

async function ask(permission: Permission): Promise<unknown> {
  if (permission === 'batteryOptimisation')
    return visit(() => BatteryOptimization.requestIgnoreBatteryOptimization())
  const names = [systemNames[permission]!]
  // Newer phones ask only for the exact and the approximate location together.
  if (permission === 'location') names.push(ROUGH_LOCATION)
  const request = () => put('requestPermissions', names)
  return permission === 'overlay' ? visit(request) : request()
}

async function put(question: 'checkPermission' | 'requestPermissions', names: string | string[]) {
  // Cordova calls listeners that are added later at once.
  await new Promise((resolve) => document.addEventListener('deviceready', resolve))
  return new Promise<boolean>((resolve, reject) =>
    window.cordova!.plugins.permissions[question](
      names,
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
