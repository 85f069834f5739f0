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

/** What the phone's system lets the app do. */
export interface PhonePermissions {
  check(options: { permission: Permission }): Promise<{ status: PermissionStatus }>
  /** Shows the system's own question where it still asks. */
  request(options: { permission: Permission }): Promise<{ status: PermissionStatus }>
  /** Ends when the user is back from the system's page about this app. */
  openSettings(): Promise<void>
  /** The system's page with the switch for every app's location. */
  openLocationSettings(): Promise<void>
}

export const phonePermissions = registerPlugin<PhonePermissions>('PhonePermissions', {
  android: () =>
    import('./AndroidPermissions').then(({ AndroidPermissions }) => new AndroidPermissions()),
  web: () =>
    import('./BrowserPermissions').then(({ BrowserPermissions }) => new BrowserPermissions()),
})
