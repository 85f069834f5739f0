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
  readPosition: vi.fn<() => Promise<void>>(),
  openSettings: vi.fn<() => Promise<void>>(),
}))
vi.mock('@capacitor/geolocation', () => ({
  Geolocation: { getCurrentPosition: phone.readPosition },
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
  requestPermissions: (names: string[], tell: Tell) => {
    const wanted = names.map(short)
    asked.push(...wanted)
    // This one opens a system page, after which there is no callback.
    if (wanted.includes('SYSTEM_ALERT_WINDOW')) return
    if (isGenerous) for (const name of wanted) granted.add(name)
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
  const request = vi.spyOn(permissions, 'requestPermissions')
  request.mockImplementationOnce(() => {
    throw new Error('Unknown error.')
  })
  expect(await android.request({ permission: 'location' })).toEqual({ status: 'denied' })
  request.mockImplementationOnce((_, tell) => {
    granted.add('ACCESS_COARSE_LOCATION')
    tell({ hasPermission: false })
  })
  expect(await android.request({ permission: 'location' })).toEqual({ status: 'limited' })
})

test('Android asks only once to switch the location on, and may take any time', async () => {
  phone.readPosition.mockReturnValue(new Promise(() => {}))
  const android = new AndroidPermissions()
  const hasAnswered = vi.fn<() => void>()
  const question = android.requestLocationService().then(hasAnswered)
  await wait(10)
  expect(hasAnswered).not.toHaveBeenCalled()
  comeBack()
  await question
  await android.requestLocationService()
  expect(phone.readPosition).toHaveBeenCalledOnce()
})
