import { find } from '@/core/registry'
import type { SetPhoneArguments } from './SetPhoneArguments'

/** Asks for a device's phone number, and loads the children again if it was saved. */
export async function setPhoneNumber(device: SetPhoneArguments): Promise<void> {
  // It needs every country's rules for phone numbers, which would delay the page with the button.
  const { showSetPhoneNumberBottomSheet } = await import('./showSetPhoneNumberBottomSheet')
  if (await showSetPhoneNumberBottomSheet(device)) await find('ChildListController').reload()
}
