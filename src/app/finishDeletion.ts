import { find } from '@/core/registry'
import { wait } from '@/core/wait'

/** Nobody waits longer for the first page because the server is silent. */
const PATIENCE = 3000

/**
 * An app that ended while an account was being deleted may have left everything on the phone. Whether
 * the account is gone, only the server knows, unless it has said so already.
 */
export async function finishDeletion(): Promise<void> {
  const storage = find('LocalStorage')
  if (!storage.erase) return
  const { provideMessages } = await import('@/features/chat/feature')
  provideMessages()
  if (storage.erase === 'asked' && find('Session').isSignedIn) {
    const entity = await Promise.race([find('ProfileService').getLinkedAcc(), wait(PATIENCE)])
    if (entity?.success) return storage.setErase('')
    // Later on, the first refusal ends the account, and everything goes then.
    if (entity?.statusCode !== 401) return
  }
  await find('Session').end()
}
