import { observable, runInAction } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import { reportErrorsTo } from '@/core/reportError'
import { messageOfMap, MessageType } from '@/platform/messages/ChatMessage'
import type { Session } from '@/platform/session/Session'
import type { LocalStorage } from '@/platform/settings/LocalStorage'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { ChatKeyboardController } from './ChatKeyboardController'
import type { ChatMessageRepository } from '../messages/ChatMessageRepository'
import { MessageController } from './MessageController'
import type { OpenChat } from './OpenChat'

const ask = vi.hoisted(() => vi.fn<() => Promise<boolean>>())
vi.mock('@/ui/dialogs/PositiveNegativeDialog', () => ({ showPositiveNegativeDialog: ask }))

beforeEach(() => {
  const sharedPreferences = { text: () => '', set: async () => {}, remove: async () => {} }
  provide('Session', () => ({}) as Session)
  provide('LocalStorage', () => ({ sharedPreferences }) as unknown as LocalStorage)
})

test('a reply quotes the current state of its message, also at the second try', async () => {
  vi.spyOn(ToastUtils, 'showToastAlert').mockReturnValue()
  const picture = messageOfMap({ type: MessageType.image, docId: '7' })
  const write = vi.fn<OpenChat['write']>().mockRejectedValueOnce(new Error('full'))
  const repository = observable({ chatMessages: [picture] }, {}, { deep: false })
  const messageController = new MessageController(repository as unknown as ChatMessageRepository)
  const presence = { setTyping: () => {} }
  const chat = { chatId: 'a-b', write, messageController, presence } as unknown as OpenChat
  const keyboard = new ChatKeyboardController(chat)
  keyboard.onReplyMessage(picture)
  const deleted = { ...picture, sd: true, rd: true }
  runInAction(() => (repository.chatMessages = [deleted]))
  keyboard.onChanged('So nice!')
  const sending = keyboard.onSendPressed()
  keyboard.onChanged('Where is it?')
  await sending
  await keyboard.onSendPressed()
  const answer = { type: MessageType.text, text: 'So nice!', replyTo: deleted }
  const whole = { ...answer, text: 'So nice! Where is it?' }
  expect(write.mock.calls).toEqual([[answer], [whole]])
})

test('the user can retry a picture that the phone couldn’t store', async () => {
  reportErrorsTo(() => {})
  const write = vi.fn<OpenChat['write']>().mockRejectedValue(new Error('full'))
  const keyboard = new ChatKeyboardController({ chatId: 'a-b', write } as unknown as OpenChat)
  const picture = new File([], 'picture.jpg')

  ask.mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  await keyboard.onTakeFile(picture)
  expect(write.mock.calls.map(([, file]) => file)).toEqual([picture, picture])
})

test.each([
  ['https://cloud.test/party.GIF', 'gif'],
  ['https://cloud.test/o/emoji%2Fparty.gif?alt=media&token=1', 'gif'],
  ['https://cloud.test/party.json?like=party.gif', 'lottie'],
  ['https://cloud.test/party.json', 'lottie'],
])('the animated emoji at %s is a %s', async (url, emojiType) => {
  const write = vi.fn<OpenChat['write']>(async () => {})
  const chat = { chatId: 'a-b', write, network: {} } as unknown as OpenChat
  await new ChatKeyboardController(chat).sendEmojiSpam({ id: 7, url }, { id: 7, count: 3 })
  expect(write.mock.calls[0]![0].metadata).toMatchObject({ emojiType, lottieUrl: url })
})
