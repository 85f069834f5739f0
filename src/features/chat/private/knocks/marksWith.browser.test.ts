import { afterAll, expect, inject, test, vi } from 'vitest'
import { find } from '@/core/registry'
import { wait } from '@/core/wait'
import { NoConnection } from '@/platform/connection/NoConnection'
import { messagePath } from '@/platform/documents/paths'
import { MessageType } from '@/platform/messages/ChatMessage'
import { KKChatMessage } from '../../messages/KKChatMessage'
import { newMessage } from '../../messages/newMessage'
import { readRecord, writeRecord } from '../../messages/recordContent'
import { ChatPhone, documentsAt } from '../../testing/ChatPhone'
import { marksWith } from './marksWith'

const server = documentsAt(inject('cloudUrl'))
afterAll(() => server.onClose())

const peer = '+15559999'
const picture = { mycontent: '', timestamp_sender: 1, isResponded: false, isRead: false }

test('answering a picture right after opening it marks it as both', async () => {
  const { chat, path, open, answer } = await receivePicture()
  // On a busy phone, storage can be slower than the network.
  const boxes = find('HiveHelper')
  const getBox = boxes.getBox.bind(boxes)
  vi.spyOn(boxes, 'getBox').mockImplementation(async (box) => {
    await wait(500)
    return getBox(box)
  })
  void open()
  await chat.sendChatMessage(answer)

  await vi.waitFor(async () => {
    const { data } = await server.read(path)
    const marks = { isRead: true, isResponded: true }
    expect(readRecord(KKChatMessage, String(data?.content))).toMatchObject(marks)
  })
  const isMarked = () => readRecord(KKChatMessage, chat.chatMessages[1]!.content)?.isResponded
  await vi.waitFor(() => expect(isMarked()).toBe(true))
})

test('an answer waits until the server knows that its picture was opened', async () => {
  const { chat, open, answer } = await receivePicture()
  const opening = open()
  await expect(marksWith(chat.chatId, answer)).rejects.toThrow(NoConnection)
  await opening
  expect(await marksWith(chat.chatId, answer)).toHaveLength(1)
})

/** A chat with a picture that the user has neither opened nor answered. */
async function receivePicture() {
  const phone = new ChatPhone(`+1555${Date.now()}`)
  phone.restart()
  const timestamp = Date.now()
  const path = messagePath(`${phone.userNo}-${peer}`, String(timestamp))
  const type = MessageType.knock_image
  const content = KKChatMessage.fromJson(picture)
  const message = { from: peer, to: phone.userNo, timestamp, type }
  await server.merge(path, { ...message, content: writeRecord(KKChatMessage, content) })
  const chat = await phone.openChat(peer)
  await vi.waitFor(() => expect(chat.chatMessages).toHaveLength(1))

  const received = chat.chatMessages[0]!
  const opened = writeRecord(KKChatMessage, { ...content, isRead: true })
  const user = { phone: phone.userNo, nickname: 'Anna' }
  const draft = { type, text: JSON.stringify(picture), metadata: { answeredKnock: received.docId } }
  return {
    chat,
    path,
    open: () => chat.updateContent(received, opened),
    answer: { ...newMessage(draft, user, timestamp + 1), to: peer },
  }
}
