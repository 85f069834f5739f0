import { find } from '@/core/registry'
import { wait } from '@/core/wait'

/** ms that the start waits for a silent server. */
const PATIENCE = 3000

/**
 * Completes a deletion of the account that the app was killed in. If the server hadn't confirmed it by
 * then, ask whether the account still exists.
 */
export async function finishDeletion(): Promise<void> {
  const storage = find('LocalStorage')
  if (!storage.erase) return
  const { provideMessages } = await import('@/features/chat/feature')
  provideMessages()
  if (storage.erase === 'asked' && find('Session').isSignedIn) {
    const entity = await Promise.race([find('ProfileService').getLinkedAcc(), wait(PATIENCE)])
    if (entity?.success) return storage.setErase('')
    // If it was deleted after all, the next refused request ends the session.
    if (entity?.statusCode !== 401) return
  }
  await find('Session').end()
}
