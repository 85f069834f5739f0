import { beforeEach, expect, test, vi } from 'vitest'
import { wait } from '@/core/wait'
import { AndroidPermissions } from './AndroidPermissions'

/** The permissions that the user has granted, and those that were requested. */
const granted = new Set<string>()
const asked: string[] = []
/** Whether the user grants what is requested. */
let isGenerous = true
/** Brings the app back to the foreground. */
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
    // This one opens a system page, after which there is no callback.
    if (short(name) === 'SYSTEM_ALERT_WINDOW') return
    if (isGenerous) granted.add(short(name))
    tell({ hasPermission: isGenerous })
  },
}
const short = (name: string) => name.replace('android.permission.', '')

beforeEach(() => {
  vi.resetAllMocks()
  vi.stubGlobal('window', { cordova: { plugins: { permissions } } })
  vi.stubGlobal('document', { addEventListener: (_: string, tell: () => void) => tell() })
  granted.clear()
  asked.length = 0
  isGenerous = true
})

test.each([
  ['granted', true],
  ['denied', false],
])('two requests at once show one dialog if the permission is %s', async (status, isGiven) => {
  isGenerous = isGiven
  const android = new AndroidPermissions()
  const taps = [1, 2].map(() => android.request({ permission: 'camera' }))
  expect(await Promise.all(taps)).toEqual([{ status }, { status }])
  expect(asked).toEqual(['CAMERA'])
})

test('a request on a system page without a callback ends when the user is back', async () => {
  const android = new AndroidPermissions()
  const request = android.request({ permission: 'overlay' })
  await vi.waitFor(() => expect(asked).toEqual(['SYSTEM_ALERT_WINDOW']))
  granted.add('SYSTEM_ALERT_WINDOW')
  comeBack()
  expect(await request).toEqual({ status: 'granted' })
})

test('a visit to the settings, which open at once, ends only when the user is back', async () => {
  phone.openSettings.mockResolvedValue()
  const isBack = vi.fn<() => void>()
  const visit = new AndroidPermissions().openSettings().then(isBack)
  await wait(10)
  expect(phone.openSettings).toHaveBeenCalledOnce()
  expect(isBack).not.toHaveBeenCalled()
  comeBack()
  await visit
})

test('the approximate location alone counts as limited, and an error as denied', async () => {
  const android = new AndroidPermissions()
  // This happens while the location is switched off for all apps.
  phone.askForLocation.mockRejectedValueOnce(new Error('Location services are not enabled'))
  expect(await android.request({ permission: 'location' })).toEqual({ status: 'denied' })
  phone.askForLocation.mockImplementationOnce(
    async () => void granted.add('ACCESS_COARSE_LOCATION'),
  )
  expect(await android.request({ permission: 'location' })).toEqual({ status: 'limited' })
})
