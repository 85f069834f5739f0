import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { translations } from '@/core/texts/translations'
import { MessageType } from '@/platform/messages/ChatMessage'
import { encodeContent } from '../../messages/messageContent'
import { newMessage } from '../../messages/newMessage'
import type { OpenChat } from '../OpenChat'
import { ChatContext } from '../useChat'
import { ChatBubbleText } from './ChatBubbleText'

test('an SOS without a place never leaves an empty bubble in a group', async () => {
  translations.add({ en: { sos: 'SOS' } })
  const chat = {
    isGroup: true,
    isMine: () => true,
    messageController: { timeShown: new Set() },
    repository: {},
    readersOf: () => [],
  } as unknown as OpenChat
  const content = encodeContent(JSON.stringify({ latitude: 0, longitude: 0 }))
  const anna = { phone: '+15550001', nickname: 'Anna' }
  const draft = newMessage({ type: MessageType.sos, text: '' }, anna, 1)
  const screen = await render(
    <ChatContext value={chat}>
      <ChatBubbleText
        message={{ ...draft, content, isDelivered: true }}
        blurb="single"
        isNewest={false}
      />
    </ChatContext>,
  )
  await expect.element(screen.getByText('SOS')).toBeVisible()
})
