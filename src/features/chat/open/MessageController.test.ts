import { expect, test, vi } from 'vitest'
import { messageOfMap, type ChatMessage } from '@/platform/messages/ChatMessage'
import type { ChatMessageRepository } from '../messages/ChatMessageRepository'
import { MessageController, type MessageListView } from './MessageController'

/**
 * Opens a group in which two members write at the same times. Each page holds the messages of one time.
 */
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
  ['one from before the user joined', 2, 'ann', []],
  ['one that doesn’t exist', 9, 'mia', []],
])('scrolling to a quoted message: %s', async (_, timestamp, from, shown) => {
  const { controller, scrollTo } = openGroup(4)
  await controller.showQuoted({ timestamp, from })
  expect(scrollTo.mock.calls.flat()).toEqual(shown)
})
