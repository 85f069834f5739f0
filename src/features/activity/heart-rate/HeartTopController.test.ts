import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { find, provide } from '@/core/registry'
import type { NetworkTime } from '@/platform/NetworkTime'
import { documentsIn } from '@/platform/documents/testing/documentsIn'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { provideActivity } from '../feature'
import type { LocalCloud } from '../../../../local-cloud/LocalCloud'
import { HeartTopController } from './HeartTopController'

const toast = vi.hoisted(() => vi.fn<(text: string) => void>())
vi.mock('@/ui/dialogs/ToastUtils', () => ({ ToastUtils: { showToastAlert: toast } }))

const imei = '860000000000011'
const stream = ['prod', 'prod', 'device', imei, 'deviceStream', 'heartrate']
let cloud: LocalCloud
let heart: HeartTopController

beforeEach(async () => {
  toast.mockClear()
  ;({ cloud } = await signedInApp())
  // The phone's clock is 50 seconds behind.
  provide('NetworkTime', () => ({ now: () => Date.now() + 50_000 }) as NetworkTime)
  provide('Documents', () => documentsIn(cloud))
  provideActivity()
  vi.spyOn(cloud.watches, 'detectHeartRate').mockReturnValue()
  heart = new HeartTopController(imei)
})
afterEach(() => {
  heart.onClose()
})

test.each([
  ['9 seconds old', 9, true],
  ['11 seconds old', 11, false],
  ['with the time of the phone’s wrong clock', 50, false],
])('whether a reading %s is new depends on the network’s time', async (_, age, counts) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  await heart.detectHeartRate()
  const createdateunix = Math.floor(find('NetworkTime').now() / 1000) - age
  cloud.documents.set(stream, { bpm: 88, createdateunix })
  expect([heart.bpm, heart.isDetecting]).toEqual(counts ? [88, false] : [0, true])
})

test('after a minute without a reading, a message appears and the next request is possible', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await heart.detectHeartRate()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(toast).toHaveBeenCalledExactlyOnceWith('request_time_out')
  expect(heart.isDetecting).toBe(false)
})

test('a day counts as empty only after the server’s response', async () => {
  const loading = heart.getHeartLineData()
  expect(heart.points).toBeUndefined()
  await loading
  expect(heart.points).toBeDefined()
})
