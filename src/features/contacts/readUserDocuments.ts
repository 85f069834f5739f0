import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { userPath } from '@/platform/documents/paths'
import { toUID, type Relatives } from './records/Relatives'

/** Tells each contact again as soon as its own document has come; nobody waits for them. */
export function readUserDocuments(
  contacts: readonly Relatives[],
  tell: (contact: Relatives) => void,
): void {
  for (const contact of contacts) {
    const id = toUID(contact)
    if (id) inBackground('readUserDocuments', readUserDocument(contact, id, tell))
  }
}

async function readUserDocument(
  contact: Relatives,
  id: string,
  tell: (contact: Relatives) => void,
): Promise<void> {
  const fireStoreUser = await find('Documents').read(userPath(id))
  if (fireStoreUser.data) tell({ ...contact, fireStoreUser })
}
