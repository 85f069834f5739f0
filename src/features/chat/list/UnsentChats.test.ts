import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { MessageDatabase } from '@/platform/messages/MessageDatabase'
import { MessagesInUse } from '@/platform/messages/MessagesInUse'
import type { Outbox } from '../messages/Outbox'
import { UnsentChats } from './UnsentChats'

const beingSent = new Set<string>()

beforeEach(() => {
  vi.useFakeTimers()
  const outbox: Pick<Outbox, 'isOnItsWay' | 'idNow'> = {
    isOnItsWay: (_, { docId }) => beingSent.has(docId),
    idNow: (_, docId) => docId,
  }
  provide('Outbox', () => outbox as Outbox)
})

/** Opens them with two unsent messages in one chat, once the store can be opened. */
function openChats(...problems: Error[]): UnsentChats {
  const store = {
    unsentChats: async () => ['a-b'],
    unsent: async () => [{ docId: '1' }, { docId: '2' }],
  }
  const open = vi.fn<() => Promise<object>>(async () => store)
  for (const problem of problems) open.mockRejectedValueOnce(problem)
  const database = { open, followAll: () => () => {} }
  provide('MessageDatabase', () => database as unknown as MessageDatabase)
  const chats = new UnsentChats('anna')
  chats.onInit()
  onTestFinished(() => chats.onClose())
  return chats
}

test('a page that has just closed and still holds the messages hides no unsent ones', async () => {
  const chats = openChats(new MessagesInUse())
  await vi.advanceTimersByTimeAsync(0)
  expect(chats.stateOf('a-b')).toBeUndefined()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(chats.stateOf('a-b')).toBe('failed')
})

test.each([
  ['failed', ['1']],
  ['waiting', ['1', '2']],
])('a chat with two unsent messages is marked as %s if %j are being sent', async (state, ids) => {
  beingSent.clear()
  for (const id of ids) beingSent.add(id)
  const chats = openChats()
  await vi.advanceTimersByTimeAsync(0)
  expect(chats.stateOf('a-b')).toBe(state)
})
