import type { SetPhoneArguments } from '@/features/children/linking/SetPhoneArguments'
import { showSetPhoneNumberBottomSheet } from '@/features/children/linking/showSetPhoneNumberBottomSheet'
import type { WatchControlController } from './WatchControlController'

/** The child's record comes anew once a number is saved. */
export async function setPhoneNumber(
  controller: WatchControlController,
  device: SetPhoneArguments,
): Promise<void> {
  if (await showSetPhoneNumberBottomSheet(device)) await controller.reload()
}
