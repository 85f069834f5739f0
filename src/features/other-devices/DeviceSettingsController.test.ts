import { beforeEach, expect, test, vi } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { provide } from '@/core/registry'
import type { ChildListController } from '@/features/people/lists/ChildListController'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import type { LocalCloud } from '../../../local-cloud/LocalCloud'
import { DeviceSettingsController } from './DeviceSettingsController'
import { FrameService } from './FrameService'

const told = vi.hoisted(() => [] as string[])
vi.mock('@/ui/dialogs/ToastUtils', () => ({
  ToastUtils: {
    showToastAlert: (text: string) => told.push(text),
    showToastSuccess: (text: string) => told.push(text),
  },
}))

const mia = 'child-mia.berg'
let cloud: LocalCloud

beforeEach(async () => {
  told.length = 0
  ;({ cloud } = await signedInApp())
  provide('FrameService', () => new FrameService())
  provide('Navigator', () => ({ backFrom: async () => {} }) as unknown as Navigator)
  const list = { childItem: () => ({ name: 'Mia' }) }
  provide('ChildListController', () => list as unknown as ChildListController)
})

test('a device is linked and unlinked although both responses get lost', async () => {
  const device = cloud.family.otherDevices.find(({ ownertoken }) => !ownertoken)!
  const { serialnumber, devicetype, devicemodel, devicedescription, versioncode } = device
  const names = { model: devicemodel, description: devicedescription, additionaldescription: '' }
  const version = { version_name: '1', version_code: versioncode }
  const code = { serialnumber, devicetype, ...names, ...version }
  const loseAnswer = (path: string) =>
    cloud.faults.add({ on: 'rest', path, do: 'forget', times: 1 })
  const controller = new DeviceSettingsController()
  loseAnswer('/zub/api/bind')
  expect(await controller.bindFrame(code, mia)).toBe('Mia')
  expect(device.ownertoken).toBe(mia)
  await expect(controller.bindFrame(code, mia)).rejects.toThrow('error')

  loseAnswer('/api/device/unbindframe')
  await controller.unbindZubDevice(serialnumber, mia)
  expect(told).toEqual(['success'])
  expect(device.ownertoken).toBe('')
})
