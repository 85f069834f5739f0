import { find } from '@/core/registry'
import type { DocumentSnapshot } from '@/platform/documents/documentTypes'
import { userPath } from '@/platform/documents/paths'

declare module '@/core/registry' {
  interface Registered {
    AvailableContactsProvider: AvailableContactsProvider
  }
}

/** The documents of people who were asked for, each read once. */
export class AvailableContactsProvider {
  private readonly documents = new Map<string, Promise<DocumentSnapshot>>()

  getUserDoc(userNo: string): Promise<DocumentSnapshot> {
    const known = this.documents.get(userNo)
    if (known) return known
    const reading = find('Documents').read(userPath(userNo))
    this.documents.set(userNo, reading)
    const forget = () => this.documents.delete(userNo)
    // Who isn't there yet may be there at the next question.
    reading.then(({ data }) => data ?? forget(), forget)
    return reading
  }
}
