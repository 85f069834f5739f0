import { expect, test, vi } from 'vitest'
import { ChatUserModel } from '../people/ChatUserModel'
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

test.each([
  [
    'as soon as all names are there',
    () => profiles.get('2')!(ChatUserModel.create({ nickname: 'Mia' })),
    'idle',
  ],
  ['after a few seconds', () => vi.advanceTimersByTime(3000), 'idle'],
  ['not before', () => vi.advanceTimersByTime(2000), 'busy'],
])('chats are shown %s', (_, pass, state) => {
  vi.useFakeTimers()
  const room = (peer: string) =>
    [peer, personalChatroom('me', peer, { participants: [peer, 'me'] })] as const
  const service = vi.spyOn(FirebaseRecentChatsService, 'getPersonalChatrooms')
  service.mockImplementation((_, tell) => (tell(new Map([room('1'), room('2')])), () => {}))
  for (const name of ['getGroupChatrooms', 'getLastMessage', 'getUnreadCount'] as const)
    vi.spyOn(FirebaseRecentChatsService, name).mockReturnValue(() => {})
  const list = new ChatroomListController('me')
  list.onInit()
  profiles.get('1')!(ChatUserModel.create({ nickname: 'Ben' }))
  expect(list.viewState).toBe('busy')
  pass()
  expect(list.viewState).toBe(state)
  list.onClose()
})
