import { find } from '@/core/registry'
import { Show } from '@/ui/dialogs/Show'
import { ownProfile } from './EditProfileArguments'

/**
 * Opens the signed-in child's own profile for editing. Loads it first, since saving sends all of it
 * back.
 */
export async function openOwnProfile(): Promise<void> {
  const { accessToken } = find('Session')
  const child = await Show.during(() => find('ChildListController').loadChildItem(accessToken))
  if (child) await find('Navigator').open('/childDetailsPage', ownProfile(child))
}
