import type { LocalCloud } from '../../../../local-cloud/LocalCloud'
import type { Documents } from '../Documents'
import type { Path } from '../documentTypes'

/** The document database for tests in Node, where its real client doesn't run: the cloud's own store. */
export function documentsIn({ documents }: LocalCloud): Documents {
  const snapshot = (path: Path) => ({
    id: path.at(-1)!,
    data: documents.get([...path]),
    isFromServer: true,
    hasPendingWrites: false,
  })
  const door: Pick<Documents, 'read' | 'follow' | 'merge'> = {
    read: async (path) => snapshot(path),
    follow: (path, tell) => {
      queueMicrotask(() => tell(snapshot(path)))
      return documents.onChange((change) => {
        if (change.path.join() === path.join()) tell(snapshot(path))
      })
    },
    merge: async (path, data) => documents.merge([...path], data),
  }
  return door as Documents
}
