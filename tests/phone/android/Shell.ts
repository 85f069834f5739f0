import type { AddressBookEntry } from '../../../src/platform/address-book/readAddressBook'

/** A request to a plug-in of Capacitor. */
export type PluginCall = [method: string, options: Record<string, unknown>]

/** What stories can do with a phone, in the page's `window`. */
export interface Shell {
  /** All requests to plug-ins since the app started. */
  calls: PluginCall[]
  /** Other apps, pages of the system and refused questions that the app has brought to the screen. */
  shown: string[]
  /** Notifications by their ids, as texts. */
  notifications: Map<unknown, string>
  /** The file that the gallery has got last, as pieces in Base64. */
  saved: string[]
  /** How the plug-ins respond, by names such as "Device.getId". */
  answers: Record<string, (options: PluginCall[1]) => unknown>
  /** Lets an event of a plug-in happen, such as "App.pause". */
  tell: (event: string, data?: object) => void
  /** Brings the app to the foreground or sends it to the background. */
  show: (isShown: boolean) => Promise<void>
  /** Takes the phone to another place. */
  goTo: (latitude: number) => void
}

/** What a phone is like when the app starts. */
export interface Setup {
  /** The address of the local cloud, through this phone's connection. */
  cloudUrl: string
  /** What the phone calls its id, and the server its IMEI. */
  id: string
  /** The owner hasn't allowed anything yet, and allows everything when asked. */
  isJustInstalled: boolean
  people: AddressBookEntry[]
}
