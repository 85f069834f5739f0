import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { wait } from '@/core/wait'
import { ChatMessageType, MessageType } from '@/platform/messages/ChatMessage'
import { newMessage } from '../messages/newMessage'
import { ChatMessageList } from './ChatMessageList'
import type { OpenChat } from './OpenChat'
import { ChatContext } from './useChat'

test('a list that is still scrolling when its page is covered shows the same messages afterwards', async () => {
  const anna = { phone: '+15550001', nickname: 'Anna' }
  const messages = Array.from({ length: 100 }, (_, at) => ({
    ...newMessage({ type: MessageType.text }, anna, 100 - at),
    docId: `message ${100 - at}`,
    chatMessageType: ChatMessageType.groupAction,
  }))
  const chat: object = {
    messageController: { messages },
    repository: { state: 'open', isComplete: true, hasMoreMessages: false },
    // Longer than the list expects.
    noticeOf: ({ docId }: { docId: string }) => `This is ${docId}. ${'And so on. '.repeat(30)}`,
  }
  const screen = await render(
    <ChatContext value={chat as OpenChat}>
      <section>
        <div style={{ display: 'flex', height: 600 }}>
          <ChatMessageList />
        </div>
      </section>
    </ChatContext>,
  )
  await expect.element(screen.getByText('This is message 100.')).toBeInViewport()
  const list = screen.getByRole('log').element()
  const firstSeen = () => {
    const { top } = list.getBoundingClientRect()
    const rows = [...list.querySelectorAll('[data-index]')]
    return rows.find((row) => row.getBoundingClientRect().bottom > top)?.textContent
  }
  list.scrollBy(0, -1000)
  await wait(50)
  const before = firstSeen()
  const page = document.querySelector('section')!
  page.hidden = true
  await wait(300)
  page.hidden = false
  await wait(300)
  expect(firstSeen()).toBe(before)
})
