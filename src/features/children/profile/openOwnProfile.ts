import { find } from '@/core/registry'
import { Show } from '@/ui/dialogs/Show'
import { ownProfile } from './EditProfileArguments'

/** Lets signed-in children change their own profile, once all is known that is sent back with it. */
export async function openOwnProfile(): Promise<void> {
  const { accessToken } = find('Session')
  const child = await Show.during(() => find('ChildListController').loadChildItem(accessToken))
  if (child) await find('Navigator').open('/childDetailsPage', ownProfile(child))
}
