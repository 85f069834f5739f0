import type { SetPhoneArguments } from '@/features/children/linking/SetPhoneArguments'
import { showSetPhoneNumberBottomSheet } from '@/features/children/linking/showSetPhoneNumberBottomSheet'
import type { WatchControlController } from './WatchControlController'

/** Asks for a device's phone number, and loads the child again if it was saved. */
export async function setPhoneNumber(
  controller: WatchControlController,
  device: SetPhoneArguments,
): Promise<void> {
  if (await showSetPhoneNumberBottomSheet(device)) await controller.reload()
}
