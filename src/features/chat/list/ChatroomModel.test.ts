import { expect, test, vi } from 'vitest'
import { reportErrorsTo } from '@/core/reportError'
import { chatroomContentOf } from './ChatroomContent'
import { groupChatroom, lastReadable, personalChatroom, readRooms } from './ChatroomModel'
import { chatStatusOf } from '../private/ChatStatusData'

test('a room with nothing but its members', () => {
  expect(personalChatroom('222', '111-222', { participants: ['111', '222'] })).toEqual({
    deleted: false,
    peerDeleted: false,
    isgroup: false,
    muted: false,
    pinned: false,
    roomname: '111-222',
    touseravatar: '',
    tousername: '111',
    lastSeen: undefined,
    othersLastSeen: 0,
    joinedTimestamp: 0,
  })
})

test('both members find their own settings and those of the other', () => {
  const room = {
    participants: ['mia-may', 'mia'],
    mia: 5,
    'mia-may': true,
    'mia-isDeleted': true,
    mia_isDeleted_timestamp: 7,
  }
  expect(personalChatroom('mia', 'mia-may-mia', room)).toMatchObject({
    tousername: 'mia-may',
    deleted: true,
    peerDeleted: false,
    lastSeen: 5,
    joinedTimestamp: 7,
  })
  expect(personalChatroom('mia-may', 'mia-may-mia', room)).toMatchObject({
    tousername: 'mia',
    deleted: false,
    peerDeleted: true,
    lastSeen: true,
  })
  expect(chatStatusOf('mia-may-mia', room, 'mia')).toMatchObject({
    peer: 'mia-may',
    peerOnline: true,
    peerLastSeen: 0,
    currentUserLastSeen: 5,
  })
})

test('a group is muted for those on its list', () => {
  const group = { name: 'Us', muted: ['7'], '7-joinedOn': 3 }
  expect(groupChatroom('7', '6--12', group)).toMatchObject({ muted: true, joinedTimestamp: 3 })
  expect(groupChatroom('8', '6--12', group)).toMatchObject({ muted: false, tousername: 'Us' })
})

test('a founding member also sees messages that are dated before the group', () => {
  const group = { id: '6--12', '6-joinedOn': 12, '7-joinedOn': 13 }
  expect(groupChatroom('6', '6--12', group).joinedTimestamp).toBe(0)
  expect(groupChatroom('7', '6--12', group).joinedTimestamp).toBe(13)
})

test('an unreadable room is reported and doesn’t hide the others', () => {
  const report = vi.fn<(module: string, error: unknown) => void>()
  reportErrorsTo(report)
  const documents = { broken: { participants: 'me' }, 'me-you': { participants: ['me', 'you'] } }
  const rooms = readRooms(documents, (id, room) => personalChatroom('me', id, room))
  expect([...rooms.keys()]).toEqual(['me-you'])
  expect(String(report.mock.calls[0]![1])).toContain('chatID: broken')
})

test('a group whose name was overwritten keeps the last one, and its new members', () => {
  const choose = lastReadable((id, group) => groupChatroom('6', id, group))
  const known = { trip: { name: 'Trip', memberslist: ['6'] } }
  const found = { trip: { name: true, memberslist: ['6', '7'] } }
  expect(choose(found, known)).toEqual({ trip: { name: 'Trip', memberslist: ['6', '7'] } })
  expect(choose({ trip: { memberslist: 7 } }, known)).toEqual(known)
})

test('in a group, an announcement is text, and a deleted message is hidden for all', () => {
  const left = { content: '7 left', type: 'removedleft', sendby: '7', timestamp: 9 }
  expect(chatroomContentOf('9--7', { ...left, isDeleted: true })).toEqual({
    message: '7 left',
    timestamp: 9,
    messageType: 0,
    rd: true,
    sd: true,
    from: '7',
  })
  const hidden = { content: 'SGk=', type: 0, from: '7', timestamp: 9, sd: true }
  expect(chatroomContentOf('9', hidden)).toMatchObject({ message: 'Hi', sd: true, rd: false })
})
