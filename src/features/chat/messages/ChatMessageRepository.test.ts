import { expect, test, vi } from 'vitest'
import { provide, type Registered } from '@/core/registry'
import { reportErrorsTo } from '@/core/reportError'
import { messageOfMap } from '@/platform/messages/ChatMessage'
import { rowOfMessage } from '@/platform/messages/MessageRow'
import { WorkerRestarted } from '@/platform/WorkerDoor'
import { ChatMessageRepository } from './ChatMessageRepository'
import type { ChatNetworkApi } from './ChatNetworkApi'

test('a worker that is replaced while a chat reads its messages causes one report', async () => {
  let hasWorker = true
  const respond = async <T>(value: T): Promise<T> => {
    if (!hasWorker) throw new WorkerRestarted()
    return value
  }
  const row = rowOfMessage(messageOfMap({ type: 0, docId: '7', timestamp: 7 }), 'a-b', 'a')
  const store = { page: () => respond([row]), count: () => respond(1) }
  let tellChange = () => {}
  const follow = (_: string, tell: () => void) => {
    tellChange = tell
    return () => {}
  }
  const registered = {
    Session: {},
    MessageDatabase: { open: async () => store, follow },
    LeftChats: new Map(),
    FollowedChats: { follow: () => () => {} },
    Outbox: { withdraw: async () => {} },
  } as unknown as Registered
  for (const name of Object.keys(registered) as (keyof Registered)[])
    provide(name, () => registered[name] as never)
  const chat = new ChatMessageRepository('a-b', 'a', 0, {} as ChatNetworkApi)
  await chat.start()
  expect(chat.chatMessages).toHaveLength(1)

  const report = vi.fn<(module: string, error: unknown) => void>()
  reportErrorsTo(report)
  const unhandled = vi.fn<(error: unknown) => void>()
  process.on('unhandledRejection', unhandled)
  hasWorker = false
  tellChange()
  await vi.waitFor(() => expect(report).toHaveBeenCalledOnce())
  await new Promise((resolve) => setTimeout(resolve))
  process.off('unhandledRejection', unhandled)
  expect(unhandled).not.toHaveBeenCalled()
})
