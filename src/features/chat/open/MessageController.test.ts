import { expect, test, vi } from 'vitest'
import { messageOfMap, type ChatMessage } from '@/platform/messages/ChatMessage'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { ChatMessageRepository } from '../messages/ChatMessageRepository'
import { MessageController, type MessageListView } from './MessageController'

/** Opens a group in which two members write at the same times, with the messages down to `oldest`. */
function openGroup(oldest: number, isComplete = true) {
  const write = (timestamp: number) =>
    ['ann', 'ben'].map((from) =>
      messageOfMap({ type: 0, docId: `${timestamp}--${from}`, timestamp, from }),
    )
  const repository = {
    chatMessages: write(9) as ChatMessage[],
    isComplete,
    loadSince: async (time: number) => {
      repository.chatMessages = [9, 8, 7, 6, 5, 4]
        .filter((one) => one >= Math.max(time, oldest))
        .flatMap(write)
    },
  }
  const controller = new MessageController(repository as unknown as ChatMessageRepository)
  const scrollTo = vi.fn<MessageListView['scrollTo']>()
  controller.list = { scrollTo, scrollToNewest: () => {} }
  const tell = vi.spyOn(ToastUtils, 'showToastInfo').mockReturnValue()
  return { controller, scrollTo, tell }
}

test.each([
  ['the newest', 9, 'ben', '9--ben'],
  ['one that has to be loaded', 6, 'ann', '6--ann'],
  ['one from before the user joined', 2, 'ann', 'message_not_found'],
  ['one that doesn’t exist', 9, 'mia', 'message_not_found'],
])(
  'a tap on a quote scrolls to the message or says why not: %s',
  async (_, timestamp, from, end) => {
    const { controller, scrollTo, tell } = openGroup(4)
    await controller.showQuoted({ timestamp, from })
    expect([...scrollTo.mock.calls, ...tell.mock.calls]).toEqual([[end]])
  },
)

test('a quoted message that hasn’t arrived yet isn’t called missing', async () => {
  const { controller, tell } = openGroup(8, false)
  await controller.showQuoted({ timestamp: 6, from: 'ann' })
  expect(tell).toHaveBeenCalledExactlyOnceWith('trylater')
})
