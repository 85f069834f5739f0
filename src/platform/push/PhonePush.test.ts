import { expect, test, vi } from 'vitest'
import { AndroidPermissions } from '../permissions/AndroidPermissions'
import { PhonePush } from './PhonePush'

/** Like Android: while one permission dialog is open, a request for another is dropped. */
const dialogs = vi.hoisted(() => ({
  shown: [] as string[],
  answer: undefined as (() => void) | undefined,
  async show(name: string) {
    if (this.answer) return
    this.shown.push(name)
    await new Promise<void>((resolve) => (this.answer = resolve))
    this.answer = undefined
  },
}))
vi.mock('@capacitor/geolocation', () => ({
  Geolocation: { requestPermissions: () => dialogs.show('location') },
}))
vi.mock('@capacitor-firebase/messaging', () => ({
  FirebaseMessaging: {
    addListener: async () => {},
    requestPermissions: () => dialogs.show('notifications'),
  },
}))
vi.mock('@capacitor/local-notifications', () => ({
  LocalNotifications: { createChannel: async () => {}, addListener: async () => {} },
}))

test('at the first start the user is asked for the location and for notifications', async () => {
  const checkPermission = (_: string, tell: (answer: object) => void) =>
    tell({ hasPermission: false })
  vi.stubGlobal('window', { cordova: { plugins: { permissions: { checkPermission } } } })
  vi.stubGlobal('document', { addEventListener: (_: string, tell: () => void) => tell() })
  void new AndroidPermissions().request({ permission: 'location' })
  await vi.waitFor(() => expect(dialogs.shown).toEqual(['location']))
  await new PhonePush().start({ onToken() {}, onMessage() {}, onOpened() {} })
  dialogs.answer!()
  await vi.waitFor(() => expect(dialogs.shown).toEqual(['location', 'notifications']))
})
