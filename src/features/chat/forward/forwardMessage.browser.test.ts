import { afterAll, expect, inject, test, vi } from 'vitest'
import { find, provide } from '@/core/registry'
import { messagePath, messagesPath } from '@/platform/documents/paths'
import { MessageType } from '@/platform/messages/ChatMessage'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { newMessage } from '../messages/newMessage'
import type { DataModel } from '../people/DataModel'
import { ChatPhone, documentsAt } from '../testing/ChatPhone'
import { forwardMessage } from './forwardMessage'

const server = documentsAt(inject('cloudUrl'))
afterAll(() => server.onClose())

const inform = vi.spyOn(ToastUtils, 'showToastInfo').mockImplementation(() => {})
const warn = vi.spyOn(ToastUtils, 'showToastAlert').mockImplementation(() => {})

test('a chat that refuses a message doesn’t hold up the others, and the user is told', async () => {
  const phone = new ChatPhone(`+1555${Date.now()}`)
  phone.restart()
  const people = ['ben', 'refuser', 'mia']
  const targets = people.map((peerNo) => {
    return { chatId: `${phone.userNo}-${peerNo}`, name: peerNo, peerNo }
  })
  const gone = { chatId: 'carla--1', name: 'Us', group: { name: 'Us' } }
  provide('Navigator', () => ({ open: async () => [gone, ...targets] }) as never)
  provide('DataModel', () => ({}) as DataModel)
  const [, refuser] = targets
  const path = messagesPath(refuser!.chatId).join('/')
  const body = JSON.stringify({ on: 'documents', method: 'WRITE', path, do: 'refuse', times: 1 })
  await fetch(`${inject('cloudUrl')}/control/faults`, { method: 'POST', body })

  const writer = { phone: 'ben', nickname: 'Ben' }
  const original = newMessage({ type: MessageType.text, text: 'Look!' }, writer, 1000)
  await forwardMessage({ ...original, isDelivered: true, isReply: true }, 'ben')

  const store = await find('MessageDatabase').open(phone.userNo)
  const arrivals = targets.map(async ({ chatId }) => {
    const [row] = await store.page(chatId, 0, 2)
    const { data } = await server.read(messagePath(chatId, row!.docId))
    return [row!.isForward, row!.isReply, row!.isDelivered, data?.content === original.content]
  })
  const arrived = [1, 0, 1, true]
  expect(await Promise.all(arrivals)).toEqual([arrived, [1, 0, 0, false], arrived])
  expect(inform).not.toHaveBeenCalled()
  expect(warn.mock.calls.map(([text]) => text)).toEqual(['not_sent_gone', 'failed'])
})
