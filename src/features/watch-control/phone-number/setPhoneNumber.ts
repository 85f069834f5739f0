import type { WatchControlController } from '../hub/WatchControlController'
import type { SetPhoneArguments } from './SetPhoneArguments'

/** Asks for a device's phone number, and loads the child again if it was saved. */
export async function setPhoneNumber(
  controller: WatchControlController,
  device: SetPhoneArguments,
): Promise<void> {
  // It needs every country's rules for phone numbers, which would delay the page with the button.
  const { showSetPhoneNumberBottomSheet } = await import('./showSetPhoneNumberBottomSheet')
  if (await showSetPhoneNumberBottomSheet(device)) await controller.reload()
}
