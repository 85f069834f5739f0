import type { Page } from 'playwright-core'
import type { Adult } from '../../local-cloud/family/people/Adult'

/** Opens the app with this user signed in. */
export async function signIn(page: Page, url: string, user: Adult): Promise<void> {
  const { token, username, phoneNumber, fullname } = user
  const userModel = JSON.stringify({ token, username, phoneNumber, fullname })
  await page.addInitScript(
    ([accessToken, model]) => {
      localStorage['CapacitorStorage._access_token'] = JSON.stringify(accessToken)
      localStorage['CapacitorStorage.user_model'] = JSON.stringify(model)
    },
    [token, userModel] as const,
  )
  await page.goto(url)
}
