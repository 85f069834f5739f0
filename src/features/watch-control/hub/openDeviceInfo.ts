import { find } from '@/core/registry'
import type { DeviceInfoArguments } from '../device-info/DeviceInfoPage'

/** Shows a device, and loads the children again if the device was unlinked. */
export async function openDeviceInfo(
  page: '/watchInfoPage' | '/phoneInfoPage',
  device: DeviceInfoArguments,
): Promise<void> {
  if (await find('Navigator').open(page, device)) await find('ChildListController').reload()
}
