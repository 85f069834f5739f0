import type { LocalCloud } from '../../../../local-cloud/LocalCloud'
import type { Documents } from '../Documents'
import { isOperation, operationOf, type Data, type Path, type Write } from '../documentTypes'

type Door = Pick<Documents, 'read' | 'readNow' | 'follow' | 'merge' | 'commit'>

/**
 * Replaces `Documents` in tests in Node, where the official client doesn't run, by the local cloud's
 * own store.
 */
export function documentsIn({ documents }: LocalCloud): Documents {
  const snapshot = (path: Path) => ({
    id: path.at(-1)!,
    data: documents.get([...path]),
    isFromServer: true,
    hasPendingWrites: false,
  })
  const write = ({ path, ...change }: Write) => {
    if ('delete' in change) return documents.delete([...path])
    const before = 'set' in change ? {} : documents.get([...path])
    const data = 'set' in change ? change.set : 'merge' in change ? change.merge : change.change
    documents.set([...path], changed(before, data))
  }
  const door: Door = {
    read: async (path) => snapshot(path),
    readNow: async (path) => snapshot(path).data,
    follow: (path, tell) => {
      queueMicrotask(() => tell(snapshot(path)))
      return documents.onChange((change) => {
        if (change.path.join() === path.join()) tell(snapshot(path))
      })
    },
    merge: async (path, data) => documents.merge([...path], data),
    commit: async (writes) => {
      const missing = writes.find((one) => 'change' in one && !documents.get([...one.path]))
      if (missing) throw new Error(`No document to update: ${missing.path.join('/')}`)
      writes.forEach(write)
    },
  }
  return door as Documents
}

function changed(before: Data = {}, data: Data): Data {
  const after = { ...before }
  for (const [field, value] of Object.entries(data)) {
    if (!isOperation(value)) after[field] = value
    else if (operationOf(value) === 'removeField') delete after[field]
    else if ('items' in value) after[field] = listAfter(before[field], value)
    else throw new Error(`No test has needed ${operationOf(value)} yet.`)
  }
  return after
}

function listAfter(before: unknown, operation: { items: unknown[] }): unknown[] {
  const list = Array.isArray(before) ? before : []
  const others = list.filter((item) => !operation.items.includes(item))
  return isOperation(operation) && operationOf(operation) === 'addToList'
    ? [...list, ...operation.items.filter((item) => !list.includes(item))]
    : others
}
