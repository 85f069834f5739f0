import { beforeEach, expect, test, vi } from 'vitest'
import { wait } from '@/core/wait'
import { AndroidPermissions } from './AndroidPermissions'

/** What the phone's owner has allowed so far, and what was asked. */
const granted = new Set<string>()
const asked: string[] = []
/** Brings the app back to the front. */
let comeBack = () => {}

const phone = vi.hoisted(() => ({
  askForLocation: vi.fn<() => Promise<void>>(),
  openSettings: vi.fn<() => Promise<void>>(),
}))
vi.mock('@capacitor/geolocation', () => ({
  Geolocation: { requestPermissions: phone.askForLocation },
}))
vi.mock('capacitor-native-settings', () => ({
  AndroidSettings: {},
  NativeSettings: { openAndroid: phone.openSettings },
}))
vi.mock('../device/lifecycle', () => ({
  followLifecycle: (tell: (state: string) => void) => {
    comeBack = () => tell('resumed')
    return () => {}
  },
}))

type Tell = (answer: { hasPermission: boolean }) => void
const permissions = {
  checkPermission: (name: string, tell: Tell) => tell({ hasPermission: granted.has(short(name)) }),
  requestPermission: (name: string, tell: Tell) => {
    asked.push(short(name))
    // This one has a page of its own, which doesn't answer.
    if (short(name) === 'SYSTEM_ALERT_WINDOW') return
    granted.add(short(name))
    tell({ hasPermission: true })
  },
}
const short = (name: string) => name.replace('android.permission.', '')
vi.stubGlobal('window', { cordova: { plugins: { permissions } } })
vi.stubGlobal('document', { addEventListener: (_: string, tell: () => void) => tell() })

beforeEach(() => {
  vi.resetAllMocks()
  granted.clear()
  asked.length = 0
})

test('two quick taps ask once', async () => {
  const android = new AndroidPermissions()
  const taps = [1, 2].map(() => android.request({ permission: 'camera' }))
  expect(await Promise.all(taps)).toEqual([{ status: 'granted' }, { status: 'granted' }])
  expect(asked).toEqual(['CAMERA'])
})

test('a page of the system that tells nothing is over when the user is back', async () => {
  const android = new AndroidPermissions()
  const request = android.request({ permission: 'overlay' })
  await vi.waitFor(() => expect(asked).toEqual(['SYSTEM_ALERT_WINDOW']))
  granted.add('SYSTEM_ALERT_WINDOW')
  comeBack()
  expect(await request).toEqual({ status: 'granted' })
})

test('a page of the system that answers at once is over when the user is back', async () => {
  phone.openSettings.mockResolvedValue()
  const isBack = vi.fn<() => void>()
  const visit = new AndroidPermissions().openSettings().then(isBack)
  await wait(10)
  expect(phone.openSettings).toHaveBeenCalledOnce()
  expect(isBack).not.toHaveBeenCalled()
  comeBack()
  await visit
})

test('the rough place alone is limited, and no answer at all a refusal', async () => {
  const android = new AndroidPermissions()
  // So it is while the location is switched off for all apps.
  phone.askForLocation.mockRejectedValueOnce(new Error('Location services are not enabled'))
  expect(await android.request({ permission: 'location' })).toEqual({ status: 'denied' })
  phone.askForLocation.mockImplementationOnce(
    async () => void granted.add('ACCESS_COARSE_LOCATION'),
  )
  expect(await android.request({ permission: 'location' })).toEqual({ status: 'limited' })
})
