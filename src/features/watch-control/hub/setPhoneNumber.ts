import type { SetPhoneArguments } from '@/features/children/linking/SetPhoneArguments'
import type { WatchControlController } from './WatchControlController'

/** Asks for a device's phone number, and loads the child again if it was saved. */
export async function setPhoneNumber(
  controller: WatchControlController,
  device: SetPhoneArguments,
): Promise<void> {
  // It needs every country's rules for phone numbers, which would delay the page with the button.
  const { showSetPhoneNumberBottomSheet } =
    await import('@/features/children/linking/showSetPhoneNumberBottomSheet')
  if (await showSetPhoneNumberBottomSheet(device)) await controller.reload()
}
