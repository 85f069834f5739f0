import { Capacitor } from '@capacitor/core'
import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { Documents } from '@/platform/documents/Documents'
import type { Session } from '@/platform/session/Session'
import { AppBadgeUtil } from './AppBadgeUtil'

/** The numbers shown on the icon so far. */
const shown = vi.hoisted(() => [] as number[])
vi.mock('@capawesome/capacitor-badge', () => ({
  Badge: { set: async ({ count }: { count: number }) => void shown.push(count) },
}))

const read = vi.fn<() => Promise<{ data: object }>>()

beforeEach(() => {
  shown.length = 0
  provide('Session', () => ({ fireStoreUserNo: '+15550001' }) as Session)
  provide('Documents', () => ({ read }) as unknown as Documents)
  read.mockResolvedValue({ data: { unreadsysnotif: '4', unreadrtcnotif: 1 } })
  vi.stubGlobal('navigator', {
    setAppBadge: async (count: number) => void shown.push(count),
    clearAppBadge: async () => void shown.push(0),
  })
})

test.each([
  ['phone', true],
  ['browser', false],
])(
  'the icon of a %s shows the sum of both kinds of notifications until the user opens the app',
  async (_, isPhone) => {
    vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(isPhone)
    await AppBadgeUtil.onNotificationReceived()
    await AppBadgeUtil.clearAppBadge()
    expect(shown).toEqual([5, 0])
  },
)

test('a count that arrives after the user has opened the app is ignored', async () => {
  const counting = AppBadgeUtil.onNotificationReceived()
  await AppBadgeUtil.clearAppBadge()
  await counting
  expect(shown).toEqual([0])
})
