import { expect, test, vi } from 'vitest'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { provideWatchControl } from '../feature'
import { AddWhiteListController } from './AddWhiteListController'

vi.mock('@/ui/dialogs/ToastUtils', () => ({
  ToastUtils: { showToastSuccess: () => {}, showToastAlert: () => {} },
}))

const imei = '860000000000011'

test.each([
  ['number', 'Granny', '+1555'],
  ['name', 'Grandma', '+1666'],
  ['nothing', 'Granny', '+1666'],
])(
  'a person who was added without a response is on the list once after correcting the %s',
  async (_, label, phonenumber) => {
    const { cloud } = await signedInApp()
    provideWatchControl()
    cloud.family.settings.whitelist = []
    const controller = new AddWhiteListController(imei)
    const path = '/api/device/whitelist'
    cloud.faults.add({ on: 'rest', path, method: 'POST', do: 'forget', times: 1 })
    const restore = cloud.faults.add({ on: 'rest', path, method: 'GET', do: 'cut' })
    expect(await controller.createWhiteList('Granny', '+1666')).toBe(false)
    restore()
    expect(await controller.createWhiteList(label, phonenumber)).toBe(true)
    expect(cloud.family.settings.whitelist).toMatchObject([{ label, phonenumber }])
    expect(cloud.family.settings.whitelist).toHaveLength(1)
    // Another person replaces nobody.
    expect(await controller.createWhiteList('Uncle', '+1777')).toBe(true)
    expect(cloud.family.settings.whitelist).toHaveLength(2)
  },
)
