import { afterAll, expect, inject, test, vi } from 'vitest'
import { find, provide } from '@/core/registry'
import { groupMessagePath, groupMessagesPath, groupPath } from '@/platform/documents/paths'
import { MessageType } from '@/platform/messages/ChatMessage'
import type { NetworkTime } from '@/platform/NetworkTime'
import { nextMessageTime } from '../messages/messageTime'
import { inGroup, newMessage } from '../messages/newMessage'
import { ChatPhone, documentsAt } from '../testing/ChatPhone'
import { GroupChatFirebaseApi } from './GroupChatFirebaseApi'

const server = documentsAt(inject('cloudUrl'))
afterAll(() => server.onClose())

const anna = '+15550001'
const group = { name: 'Us', type: 'Both User & Admin Messages Allowed', adminlist: ['ben'] }
const members = { memberslist: ['ben', anna] }

test.each([
  ['with Anna as a member', { ...group, ...members }, 'delivered'],
  ['that Anna has left', { ...group, memberslist: ['ben'] }, 'refused'],
  [
    'in which only administrators write',
    { ...group, ...members, type: 'Only Admin Messages Allowed' },
    'refused',
  ],
  [
    'that Anna has left, but still lists her as an administrator',
    { ...group, memberslist: ['ben'], type: 'Only Admin Messages Allowed', adminlist: [anna] },
    'refused',
  ],
  ['that was deleted', undefined, 'refused'],
])('a message to a group %s', async (_, before, outcome) => {
  new ChatPhone(anna).restart()
  // A message that is sent late would get a new time.
  const now = Date.now()
  provide('NetworkTime', () => ({ now: () => now, isSure: async () => true }) as NetworkTime)
  const groupId = `ben--${crypto.randomUUID()}`
  if (before) await server.set(groupPath(groupId), before)
  const timestamp = nextMessageTime(groupId)
  const text = { type: MessageType.text, text: 'Who has the tent?' }
  const message = inGroup(newMessage(text, { phone: anna, nickname: 'Anna' }, timestamp), group)

  const network = new GroupChatFirebaseApi(groupId, anna)
  expect(await find('Outbox').write(network, message).sent).toBe(outcome)
  const isTaken = outcome === 'delivered'
  const { documents } = await server.readQuery({ collection: groupMessagesPath(groupId) })
  expect(documents).toHaveLength(isTaken ? 1 : 0)
  const latest = isTaken && { latesttimestamp: timestamp }
  expect((await server.read(groupPath(groupId))).data).toEqual(before && { ...before, ...latest })
  const store = await find('MessageDatabase').open(anna)
  await vi.waitFor(async () => {
    expect((await store.find(groupId, message.docId))?.isDelivered).toBe(isTaken ? 1 : 0)
  })
})

test('a former member can’t react to messages', async () => {
  new ChatPhone(anna).restart()
  const groupId = `ben--${crypto.randomUUID()}`
  const message = groupMessagePath(groupId, '7--ben')
  await server.set(message, { type: 0, timestamp: 7, sendby: 'ben' })
  const network = new GroupChatFirebaseApi(groupId, anna)
  const reactionAmong = async (memberslist: string[]) => {
    await server.set(groupPath(groupId), { ...group, memberslist })
    await network.react('7--ben', 'smile.png')
    return (await server.read(message)).data?.reactionEmoji
  }
  expect(await reactionAmong(['ben'])).toBeUndefined()
  expect(await reactionAmong(['ben', anna])).toMatchObject({ [anna]: { emoji: 'smile.png' } })
})

test.each([
  ['a member', members, 7],
  ['somebody who was removed while the phone was off', { memberslist: ['ben'] }, undefined],
])('a visit is reported for %s: %j', async (_, people, left) => {
  new ChatPhone(anna).restart()
  const groupId = `ben--${crypto.randomUUID()}`
  await server.set(groupPath(groupId), { ...group, ...people })
  const network = new GroupChatFirebaseApi(groupId, anna)
  network.enter()
  await network.leave(7)
  const { data } = await server.read(groupPath(groupId))
  expect(data?.[anna]).toBe(left)
})
