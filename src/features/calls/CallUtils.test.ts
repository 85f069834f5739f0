import { beforeEach, expect, test, vi } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { provide } from '@/core/registry'
import type { PermissionHelper } from '@/platform/permissions/PermissionHelper'
import type { Session } from '@/platform/session/Session'
import { provideLine } from '@/platform/line/testing/provideLine'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { CallArguments } from './Call'
import { CallUtils } from './CallUtils'

const ben = { receiverPic: '', receiverName: 'Ben', receiverId: '+1555', receiverToken: 'token' }
const open = vi.fn<(page: string, wanted: CallArguments) => Promise<void>>()
const backTo = vi.fn<(page: string) => Promise<void>>()
const sorry = vi.spyOn(ToastUtils, 'showToastWarning').mockReturnValue()
const permissions = { cameraGranted: true, microphoneGranted: true }
let setLine: ReturnType<typeof provideLine>

beforeEach(() => {
  vi.clearAllMocks()
  open.mockResolvedValue()
  Object.assign(permissions, {
    cameraGranted: true,
    getCameraPermission: async () => false,
    getMicrophonePermission: async () => true,
  })
  provide('PermissionHelper', () => permissions as unknown as PermissionHelper)
  provide('Navigator', () => ({ open, backTo }) as unknown as Navigator)
  provide('Session', () => ({ fireStoreUserNo: '+1', name: 'Anna' }) as Session)
  setLine = provideLine()
})

test('a call has a channel of its own, and its page', async () => {
  const calls = new CallUtils()
  await calls.dial(true, ben)
  await calls.dial(false, ben)
  expect(open.mock.calls.map(([page]) => page)).toEqual(['/videoCallPage', '/audioCallPage'])
  const [first, second] = open.mock.calls.map(([, { call }]) => call)
  expect(first).toMatchObject({ callerId: '+1', callerName: 'Anna', callerPic: '', isVideo: true })
  expect(first!.channelId).toBe(`Phone_${first!.uuid}`)
  expect(first!.uuid).not.toBe(second!.uuid)
})

test.each<[string, () => void, Partial<typeof ben>, number]>([
  [
    'without the camera, also when nobody is to be seen',
    () => (permissions.cameraGranted = false),
    {},
    0,
  ],
  ['without a line', () => setLine(false), {}, 1],
  ['to nobody', () => {}, { receiverId: ' ' }, 0],
])('no call is placed %s', async (_, prepare, changes, toasts) => {
  prepare()
  const calls = new CallUtils()
  await calls.dial(false, { ...ben, ...changes })
  expect(open).not.toHaveBeenCalled()
  expect(sorry).toHaveBeenCalledTimes(toasts)
})

test('while a call runs, whoever dials is led back to it', async () => {
  open.mockReturnValue(new Promise(() => {}))
  const calls = new CallUtils()
  void calls.dial(true, ben)
  await vi.waitFor(() => expect(open).toHaveBeenCalledOnce())
  await calls.dial(false, ben)
  expect(backTo).toHaveBeenCalledExactlyOnceWith('/videoCallPage')

  // It is over, and its page may say so under others.
  calls.release(open.mock.calls[0]![1].call)
  void calls.dial(false, ben)
  await vi.waitFor(() => expect(open).toHaveBeenCalledTimes(2))
})
