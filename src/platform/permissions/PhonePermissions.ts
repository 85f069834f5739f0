import { registerPlugin } from '@capacitor/core'

export type Permission =
  | 'location'
  | 'camera'
  | 'microphone'
  | 'audio'
  | 'contacts'
  | 'media'
  | 'photos'
  | 'storage'
  | 'overlay'
  | 'batteryOptimisation'

export type PermissionStatus = 'granted' | 'limited' | 'denied' | 'deniedForGood'

/** The permissions that the phone's system gives to the app. */
export interface PhonePermissions {
  check(options: { permission: Permission }): Promise<{ status: PermissionStatus }>
  /** Shows the system's permission dialog, unless the system has stopped asking. */
  request(options: { permission: Permission }): Promise<{ status: PermissionStatus }>
  /**
   * Lets the system ask to switch the location on for all apps, and resolves when the user has answered.
   * It asks only once after the app's start.
   */
  requestLocationService(): Promise<void>
  /** Opens the system's page about this app, and resolves when the user is back. */
  openSettings(): Promise<void>
  /**
   * Opens the system's page with the location switch for all apps, and resolves when the user is back.
   */
  openLocationSettings(): Promise<void>
}

export const phonePermissions = registerPlugin<PhonePermissions>('PhonePermissions', {
  android: () =>
    import('./AndroidPermissions').then(({ AndroidPermissions }) => new AndroidPermissions()),
  web: () =>
    import('./BrowserPermissions').then(({ BrowserPermissions }) => new BrowserPermissions()),
})
