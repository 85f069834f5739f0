import { releaseProxy, wrap } from 'comlink'
import {
  collection,
  limit,
  onSnapshot,
  orderBy,
  query,
  where,
  type Firestore,
  type QuerySnapshot,
} from 'firebase/firestore'
import type { MessageSnapshot } from '../messages/MessageSnapshot'
import type { SnapshotReceiver } from '../messages/messageWorker'
import { changesOf, entryOf } from './clientSnapshots'
import type { DocumentChange, MessageSource } from './documentTypes'

/**
 * The newest messages, which fill the first pages. They are followed separately, since a long history
 * may take seconds to arrive.
 */
const FIRST = 60

/** Sends every change of a chat's documents to the message store at the other end of the port. */
export function followMessages(
  database: Firestore,
  port: MessagePort,
  { collection: [first = '', ...rest], chatId, userId, from }: MessageSource,
  tellArrived: () => void,
  fail: (text: string) => void,
): () => void {
  const store = wrap<SnapshotReceiver>(port)
  const report = (error: unknown) => fail(String(error))
  const deliver = (
    changes: DocumentChange[],
    snapshot: Pick<MessageSnapshot, 'from' | 'isFromServer' | 'present'>,
  ): Promise<void> => {
    const told = changes.map(({ id, ...change }) => ({ docId: id, ...change }))
    return store.applySnapshot({ chatId, userId, changes: told, ...snapshot }).catch(report)
  }

  const messages = collection(database, first, ...rest)
  const newestFirst = query(messages, where('timestamp', '>=', from), orderBy('timestamp', 'desc'))

  let isStopped = false
  let isInStep = false
  /**
   * Documents that were reported from the cache. The store still needs them confirmed by the server.
   */
  const uncertain = new Set<string>()
  const followAll = () =>
    onSnapshot(
      newestFirst,
      { includeMetadataChanges: true },
      (snapshot) => {
        const isFromServer = !snapshot.metadata.fromCache
        if (isFromServer) stopNewest()
        const present = isFromServer && !isInStep ? presentIn(snapshot) : undefined
        isInStep = isFromServer
        const changes = changesOf(snapshot)
        for (const { id } of changes) {
          if (isFromServer) uncertain.delete(id)
          else uncertain.add(id)
        }
        if (isFromServer && uncertain.size > 0) {
          const confirmed = snapshot.docs.filter(({ id }) => uncertain.has(id)).map(entryOf)
          changes.push(...confirmed.map((entry) => ({ kind: 'modified' as const, ...entry })))
          uncertain.clear()
        }
        if (changes.length === 0 && !present) return
        const delivering = deliver(changes, { from, isFromServer, present })
        if (present) void delivering.then(() => isStopped || tellArrived())
      },
      report,
    )

  let stopAll: (() => void) | undefined
  const stopNewest = onSnapshot(
    query(newestFirst, limit(FIRST)),
    { includeMetadataChanges: true },
    (snapshot) => {
      if (snapshot.metadata.fromCache) return
      if (stopAll) {
        // Messages that newer ones push out of the limit are reported as removed, too.
        const changes = changesOf(snapshot).filter(({ kind }) => kind !== 'removed')
        if (changes.length > 0) void deliver(changes, { from, isFromServer: true })
        return
      }
      const oldest = snapshot.size < FIRST ? undefined : snapshot.docs.at(-1)?.get('timestamp')
      const covered = typeof oldest === 'number' ? oldest + 1 : from
      const all = snapshot.docs.map((one) => ({ kind: 'added' as const, ...entryOf(one) }))
      void deliver(all, { from: covered, isFromServer: true, present: presentIn(snapshot) })
      stopAll = followAll()
    },
    report,
  )

  return () => {
    isStopped = true
    stopNewest()
    stopAll?.()
    store[releaseProxy]()
  }
}

function presentIn({ docs }: QuerySnapshot): { ids: string[]; pendingIds: string[] } {
  const pending = docs.filter((document) => document.metadata.hasPendingWrites)
  return { ids: docs.map(({ id }) => id), pendingIds: pending.map(({ id }) => id) }
}
