import { expect, test, vi } from 'vitest'
import { ChatUserModel } from '../people/ChatUserModel'
import { noContent } from './ChatroomContent'
import { ChatroomListController } from './ChatroomListController'
import { personalChatroom } from './ChatroomModel'
import { FirebaseRecentChatsService } from './FirebaseRecentChatsService'

const profiles = vi.hoisted(() => new Map<string, (member: unknown) => void>())
vi.mock('../people/followMember', () => ({
  followMember: (userNo: string, tell: (member: unknown) => void) => {
    profiles.set(userNo, tell)
    return () => profiles.delete(userNo)
  },
}))
vi.mock('./correctJoinTimes', () => ({ correctJoinTimes: () => () => {} }))

const name = (peer: string) => profiles.get(peer)!(ChatUserModel.create({ nickname: peer }))

test.each([
  ['as soon as all last messages and names are there', ['1', '2'], ['1', '2'], 0, 'idle'],
  ['not while a name may still come', ['1'], ['1', '2'], 2000, 'busy'],
  ['without a name that doesn’t come', ['1'], ['1', '2'], 3001, 'idle'],
  ['not while a last message may still change the order', ['1', '2'], ['1'], 9000, 'busy'],
  ['without a last message that doesn’t come', ['1', '2'], ['1'], 10_000, 'idle'],
])('chats are shown %s', (_, named, arrived, wait, state) => {
  vi.useFakeTimers()
  const room = (peer: string) =>
    [peer, personalChatroom('me', peer, { participants: [peer, 'me'] })] as const
  const service = FirebaseRecentChatsService
  vi.spyOn(service, 'getPersonalChatrooms').mockImplementation((_, tell) => {
    tell(new Map([room('1'), room('2')]))
    return () => {}
  })
  vi.spyOn(service, 'getGroupChatrooms').mockImplementation((_, tell) => {
    tell(new Map())
    return () => {}
  })
  vi.spyOn(service, 'getLastMessage').mockImplementation(({ roomname }, tell) => {
    if (arrived.includes(roomname)) setTimeout(() => tell(noContent))
    return () => {}
  })
  const list = new ChatroomListController('me')
  list.onInit()
  named.forEach(name)
  expect(list.viewState).toBe('busy')
  vi.advanceTimersByTime(wait)
  expect(list.viewState).toBe(state)
  list.onClose()
})
