import { find } from '@/core/registry'
import type { LoginModel } from '@/features/account/LoginModel'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import type { StateController } from '@/ui/controllers/StateController'

/**
 * Opens the app after an adult has signed in. `name` is that of a new user, who gets a welcome.
 * `controller` reports a failure.
 */
export async function enterAccount(
  controller: StateController,
  entity: ResponseEntity<LoginModel>,
  name?: string,
): Promise<void> {
  const login = controller.dataOf(entity, ({ token, data }) => token && data)
  if (!login) return
  await find('ProfileController').saveProfile(login.data, { accessToken: login.token })
  await find('Navigator').replaceAll('/landingPage', name === undefined ? undefined : { name })
}
