import { expose } from 'comlink'
import { expect, inject, onTestFinished, test, vi } from 'vitest'
import type { MessageSnapshot } from '../messages/MessageSnapshot'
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

test('after a long absence the newest messages come first', async () => {
  const server = openDocuments()
  const chatId = `anna-${Date.now()}`
  const times = Array.from({ length: 300 }, (_, at) => 1000 + at)
  await Promise.all(
    times.map((timestamp) =>
      server.merge(messagePath(chatId, String(timestamp)), { timestamp, type: 0 }),
    ),
  )
  const snapshots: MessageSnapshot[] = []
  const store: SnapshotReceiver = {
    knownPart: () => ({ since: 0, until: 1050 }),
    followFrom: () => 1000,
    applySnapshot: async (snapshot) => void snapshots.push(snapshot),
  }
  const { port1, port2 } = new MessageChannel()
  expose(store, port1)
  const source = { collection: messagesPath(chatId), chatId, userId: 'anna', from: 0 }
  const arrived = vi.fn<() => void>()
  openDocuments().followMessages(port2, { ...source, deletionFlags: ['sd'] }, arrived)
  await vi.waitFor(() => expect(arrived).toHaveBeenCalled())
  const received = snapshots.map(({ changes }) => changes.map(({ docId }) => Number(docId)))
  expect(received[0]).toEqual(times.slice(-60).toReversed())
  expect(new Set(received.flat())).toEqual(new Set(times))
})
