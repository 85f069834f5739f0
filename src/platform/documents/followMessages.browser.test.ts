import { expose } from 'comlink'
import { expect, inject, onTestFinished, test, vi } from 'vitest'
import type { HistoryPart, MessageSnapshot } from '../messages/MessageSnapshot'
import type { SnapshotReceiver } from '../messages/messageWorker'
import { Documents } from './Documents'
import { messagePath, messagesPath } from './paths'

const project = { projectId: 'family', apiKey: 'none', appId: 'none', storageBucket: 'family' }
/** The document database as one phone sees it. */
function openDocuments(): Documents {
  const documents = new Documents({ ...project, localHost: new URL(inject('cloudUrl')).host })
  onTestFinished(() => documents.onClose())
  return documents
}

/**
 * Follows a new chat that has messages of these times, until all have arrived. Resolves to the times in
 * each snapshot that the store got.
 */
async function receive(times: number[], known?: HistoryPart): Promise<number[][]> {
  const server = openDocuments()
  const chatId = `anna-${crypto.randomUUID()}`
  await Promise.all(
    times.map((timestamp, at) =>
      server.merge(messagePath(chatId, String(at)), { timestamp, type: 0 }),
    ),
  )
  const snapshots: MessageSnapshot[] = []
  const store: SnapshotReceiver = {
    knownPart: () => known ?? snapshots[0]?.part,
    followFrom: (_, from) => from,
    applySnapshot: async (snapshot) => void snapshots.push(snapshot),
  }
  const { port1, port2 } = new MessageChannel()
  expose(store, port1)
  const source = { collection: messagesPath(chatId), chatId, userId: 'anna', from: times[0]! }
  const arrived = vi.fn<() => void>()
  openDocuments().followMessages(port2, { ...source, deletionFlags: ['sd'] }, arrived)
  await vi.waitFor(() => expect(arrived).toHaveBeenCalled())
  return snapshots.map(({ changes }) => changes.map(({ data }) => Number(data.timestamp)))
}

test('after a long absence the newest messages come first', async () => {
  const times = Array.from({ length: 300 }, (_, at) => 1000 + at)
  const received = await receive(times, { since: 0, until: 1050 })
  expect(received[0]).toEqual(times.slice(-60).toReversed())
  expect(new Set(received.flat())).toEqual(new Set(times))
})

test('messages of the same millisecond arrive, even if the first part ends between them', async () => {
  const times = [1000, 1000, ...Array.from({ length: 59 }, (_, at) => 1001 + at)]
  const [first, ...rest] = await receive(times)
  expect(first).toHaveLength(60)
  expect(rest.at(-1)).toEqual([1000, 1000])
})
