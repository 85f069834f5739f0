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

  /** Asked while it still reads, it doesn't read again. */
  async fetchNextData(query: Query): Promise<void> {
    if (this.isFetching) return
    this.keep({ isFetching: true })
    try {
      const { documents } = await find('CallDocuments').readQuery(query)
      this.keep({ docs: documents })
    } catch {
      // What was known stays.
    } finally {
      this.keep({ isFetching: false })
    }
  }

  @action private keep(news: Partial<Pick<this, 'docs' | 'isFetching'>>): void {
    Object.assign(this, news)
  }
}
