import { expect, test, vi } from 'vitest'
import type { Navigator } from '@/app/Navigator'
import { find, provide } from '@/core/registry'
import { providePeople } from '@/features/people/feature'
import { childWatch } from '@/features/people/records/childDevices'
import { documentsIn } from '@/platform/documents/testing/documentsIn'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { openDeviceInfo } from './openDeviceInfo'

test('an unlinked watch doesn’t come back with a list of children that was requested before', async () => {
  const { cloud } = await signedInApp()
  provide('Documents', () => documentsIn(cloud))
  providePeople()
  const token = 'child-mia.berg'
  const children = find('ChildListController')
  await children.settled()
  const { imei = '' } = childWatch(children.childItem(token))!

  const service = find('ChildService')
  const before = await service.getChildren()
  let arrive = () => {}
  const late = new Promise<typeof before>((resolve) => (arrive = () => resolve(before)))
  vi.spyOn(service, 'getChildren').mockReturnValueOnce(late)
  const older = children.reload()
  const open = async () => (await service.unbindDevice(imei)).success
  provide('Navigator', () => ({ open }) as unknown as Navigator)
  await openDeviceInfo('/watchInfoPage', { imei, token, model: 'V7' })
  expect(childWatch(children.childItem(token))).toBeUndefined()
  arrive()
  await older
  expect(childWatch(children.childItem(token))).toBeUndefined()
})
