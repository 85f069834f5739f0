import { expect, test, vi } from 'vitest'
import { messageOfMap, type ChatMessage } from '@/platform/messages/ChatMessage'
import type { ChatMessageRepository } from '../messages/ChatMessageRepository'
import { MessageController, type MessageListView } from './MessageController'

/** Two members write at each moment; a page holds what was written at one. */
function openGroup(oldest: number) {
  const write = (timestamp: number) =>
    ['ann', 'ben'].map((from) =>
      messageOfMap({ type: 0, docId: `${timestamp}--${from}`, timestamp, from }),
    )
  const repository = {
    chatMessages: write(9) as ChatMessage[],
    get hasMoreMessages() {
      return repository.chatMessages.at(-1)!.timestamp > oldest
    },
    loadChatMessages: async () => {
      const next = repository.chatMessages.at(-1)!.timestamp - 1
      repository.chatMessages = [...repository.chatMessages, ...write(next)]
    },
  }
  const controller = new MessageController(repository as unknown as ChatMessageRepository)
  const scrollTo = vi.fn<MessageListView['scrollTo']>()
  controller.list = { scrollTo, scrollToNewest: () => {} }
  return { controller, scrollTo }
}

test.each([
  ['the newest', 9, 'ben', ['9--ben']],
  ['one that has to be loaded', 6, 'ann', ['6--ann']],
  ['one from before the user came', 2, 'ann', []],
  ['nobody’s words', 9, 'mia', []],
])('a quote of %s', async (_, timestamp, from, shown) => {
  const { controller, scrollTo } = openGroup(4)
  await controller.showQuoted({ timestamp, from })
  expect(scrollTo.mock.calls.flat()).toEqual(shown)
})
