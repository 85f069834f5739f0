import { find } from '@/core/registry'
import type { DeviceInfoArguments } from '../device-info/DeviceInfoPage'
import type { WatchControlController } from './WatchControlController'

/** Shows a device, and loads the child again if the device was unlinked. */
export async function openDeviceInfo(
  controller: WatchControlController,
  page: '/watchInfoPage' | '/phoneInfoPage',
  device: DeviceInfoArguments,
): Promise<void> {
  if (await find('Navigator').open(page, device)) await controller.reload()
}
