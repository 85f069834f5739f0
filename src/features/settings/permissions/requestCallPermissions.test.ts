import { expect, test, vi } from 'vitest'
import { find, provide } from '@/core/registry'
import { PermissionHelper } from '@/platform/permissions/PermissionHelper'
import { LocalStorage } from '@/platform/settings/LocalStorage'
import { requestCallPermissions } from './requestCallPermissions'

const request = vi.hoisted(() => vi.fn<() => Promise<object>>())
vi.mock('@/platform/permissions/PhonePermissions', () => ({
  phonePermissions: { check: async () => ({ status: 'denied' }), request },
}))
vi.mock('@/ui/dialogs/PositiveNegativeDialog', () => ({
  showPositiveNegativeDialog: async () => true,
}))

test('who refuses what calls need is asked only once, not at each start of the app', async () => {
  provide('PermissionHelper', () => new PermissionHelper(async () => false))
  const storage = await LocalStorage.init()
  provide('LocalStorage', () => storage)
  vi.spyOn(find('PermissionHelper'), 'syncPermissionStatusToServer').mockReturnValue()
  await requestCallPermissions()
  await requestCallPermissions()
  expect(request.mock.calls).toEqual([
    [{ permission: 'overlay' }],
    [{ permission: 'batteryOptimisation' }],
  ])
})
