import { action, observable, observableRef } from 'mobx'
import { find } from '@/core/registry'
import type { Query, QuerySnapshot } from '@/platform/documents/documentTypes'

declare module '@/core/registry' {
  interface Registered {
    FirestoreDataProviderCALLHISTORY: FirestoreDataProviderCALLHISTORY
  }
}

/** The user's newest calls, as they were when the last one ended. */
export class FirestoreDataProviderCALLHISTORY {
  @observableRef accessor docs: QuerySnapshot['documents'] = []
  @observable accessor isFetching = false

  /** Does nothing while it is still reading. */
  async fetchNextData(query: Query): Promise<void> {
    if (this.isFetching) return
    this.keep({ isFetching: true })
    try {
      const { documents } = await find('CallDocuments').readQuery(query)
      this.keep({ docs: documents })
    } catch {
      // The old list stays.
    } finally {
      this.keep({ isFetching: false })
    }
  }

  @action private keep(news: Partial<Pick<this, 'docs' | 'isFetching'>>): void {
    Object.assign(this, news)
  }
}
