import { expect, test, vi } from 'vitest'
import { internetLookUp } from './internetLookUp'

const toast = vi.hoisted(() => vi.fn<(text: string) => void>())
vi.mock('@/platform/connection/isInternetReachable', () => ({
  isInternetReachable: async () => false,
}))
vi.mock('./ToastUtils', () => ({ ToastUtils: { showToastAlert: toast } }))

test('who has no connection is told so in the own language', async () => {
  expect(await internetLookUp()).toBe(false)
  expect(toast).toHaveBeenCalledExactlyOnceWith('no_connection')
})
