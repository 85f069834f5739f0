import { find } from '@/core/registry'
import type { LoginModel } from '@/features/account/LoginModel'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import type { StateController } from '@/ui/controllers/StateController'

/**
 * Lets an adult in whom the server knows now; `name` greets somebody new. The page's controller
 * tells of a refusal.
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
