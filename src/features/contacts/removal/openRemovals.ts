import { find } from '@/core/registry'
import { accountBox } from '@/platform/boxes/HiveHelper'
import { retryWhileOffline } from '@/platform/connection/retryWhileOffline'
import { removeField, type Write } from '@/platform/documents/documentTypes'
import { chatsWithPath } from '@/platform/documents/paths'
import { has } from '@/ui/controllers/SureWrite'
import { readRelations } from '../readRelations'

/** The removal of a contact who isn't a child's parent. */
export interface Removal {
  /** Whose contact it is: the token of the user or a child. */
  owner: string
  contact: string
  /** The user numbers of both. */
  sides: readonly [string, string]
}

/** Removals that may have broken off between the app's server and the document database. */
const openRemovals = accountBox<Removal>('openRemovals')

const keyOf = ({ owner, contact }: Removal) => `${owner} ${contact}`

/** Call it before the server is asked: the app may be killed at any time after that. */
export async function keepRemoval(removal: Removal): Promise<void> {
  await (await find('HiveHelper').getBox(openRemovals)).put(keyOf(removal), removal)
}

/**
 * Takes both out of each other's chat partners. They could still write to each other otherwise while
 * the server is down.
 */
export async function endPartnership(removal: Removal): Promise<void> {
  const [one, other] = removal.sides
  const leave = (owner: string, partner: string): Write[] =>
    owner && partner ? [{ path: chatsWithPath(owner), merge: { [partner]: removeField } }] : []
  const writes = [...leave(one, other), ...leave(other, one)]
  await retryWhileOffline(() => find('Documents').commit(writes))
  await forget(removal)
}

/** Finishes the removals that the server has made. Without a response they stay for the next time. */
export async function finishRemovals(): Promise<void> {
  const { values } = await find('HiveHelper').getBox(openRemovals)
  for (const removal of values) {
    const { success, dataList } = await readRelations(removal.owner)
    if (!success) continue
    const isContact = dataList.some(has({ token: removal.contact, status: 'APPROVED' }))
    await (isContact ? forget(removal) : endPartnership(removal))
  }
}

async function forget(removal: Removal): Promise<void> {
  await (await find('HiveHelper').getBox(openRemovals)).delete(keyOf(removal))
}
