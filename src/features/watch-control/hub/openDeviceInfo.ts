import { find } from '@/core/registry'
import type { DeviceInfoArguments } from '../device-info/DeviceInfoPage'
import type { WatchControlController } from './WatchControlController'

/** The child's record comes anew when the device was given up there. */
export async function openDeviceInfo(
  controller: WatchControlController,
  page: '/watchInfoPage' | '/phoneInfoPage',
  device: DeviceInfoArguments,
): Promise<void> {
  if (await find('Navigator').open(page, device)) await controller.reload()
}
