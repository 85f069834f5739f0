import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import type { LocalCloud } from '../../../../local-cloud/LocalCloud'
import { provideAccount } from '../feature'
import type { ProfileController } from '../ProfileController'
import { ChangePasswordController } from './ChangePasswordController'

const refused = vi.hoisted(() => vi.fn<(text: string) => void>())
vi.mock('@/ui/dialogs/MessageDialog', () => ({
  showMessageDialog: async (text: string) => refused(text),
}))
vi.mock('@/ui/dialogs/ToastUtils', () => ({ ToastUtils: { showToastSuccess: () => {} } }))

const logout = vi.fn<() => Promise<void>>(async () => {})
let cloud: LocalCloud

beforeEach(async () => {
  logout.mockClear()
  refused.mockClear()
  ;({ cloud } = await signedInApp())
  provideAccount()
  provide('ProfileController', () => ({ logout }) as unknown as ProfileController)
})

async function change(old: string, password: string, again = password) {
  const controller = new ChangePasswordController()
  controller.currentPassword.change(old)
  controller.newPassword.change(password)
  controller.confirmPassword.change(again)
  await controller.changePassword()
  return controller
}
const password = () => cloud.family.adults[0]!.password

test('a password is sent exactly as typed, and the user is signed out', async () => {
  await change('anna-likes-tea', ' frog ')
  expect(password()).toBe(' frog ')
  expect(logout).toHaveBeenCalledOnce()
})

test("empty or differing passwords aren't sent", async () => {
  const blank = await change('anna-likes-tea', '  ')
  expect(blank.newPassword.error).toBe('this_field_is_required')
  const other = await change('anna-likes-tea', 'frog', 'frog ')
  const empty = await change('anna-likes-tea', '', '')
  for (const { confirmPassword } of [other, empty])
    expect(confirmPassword.error).toBe('confirm_password_not_matched_with_password')
  expect(cloud.journal.entries('rest')).toEqual([])
})

test('after a wrong old password the user reads so and stays signed in', async () => {
  await change('anna-likes-fog', 'frog')
  expect(refused).toHaveBeenCalledExactlyOnceWith('The old password is wrong')
  expect(logout).not.toHaveBeenCalled()
})

test('after a lost response, the password counts as changed if the server has the new one', async () => {
  cloud.faults.add({ on: 'rest', path: '/api/user/updatepassword', times: 1, do: 'forget' })
  await change('anna-likes-tea', 'frog')
  expect(password()).toBe('frog')
  expect(logout).toHaveBeenCalledOnce()
})
