import { expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { MessageDatabase } from '@/platform/messages/MessageDatabase'
import { MessagesInUse } from '@/platform/messages/MessagesInUse'
import { UnsentChats } from './UnsentChats'

test('a page that has just closed and still holds the messages hides no unsent ones', async () => {
  vi.useFakeTimers()
  const store = { unsentChats: async () => ['a-b'] }
  const open = vi.fn<() => Promise<object>>(async () => store)
  open.mockRejectedValueOnce(new MessagesInUse())
  const database = { open, followAll: () => () => {} }
  provide('MessageDatabase', () => database as unknown as MessageDatabase)
  const chats = new UnsentChats('anna')
  chats.onInit()
  await vi.advanceTimersByTimeAsync(0)
  expect(chats.has('a-b')).toBe(false)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(chats.has('a-b')).toBe(true)
  chats.onClose()
})
