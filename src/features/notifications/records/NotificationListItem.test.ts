import { expect, test } from 'vitest'
import { fromFirebase, NotificationListItem } from './NotificationListItem'

test.each([
  [undefined, 'system'],
  [0, 'system'],
  [1, 'system'],
  [2, 'addFriend'],
  [10, 'update'],
  [11, 'system'],
])('type %s is %s', (notif_type_id, notifType) => {
  expect(NotificationListItem.fromJson({ notif_type_id })).toMatchObject({ notifType })
})

test('accepts numbers in other forms, and writes the type by its name', () => {
  const item = NotificationListItem.fromJson({
    id: 1234,
    notif_type_id: 3,
    emergencydata: { latitude: 1.9, longitude: 103.8 },
    safezonedata: { latitude: 0, longitude: 103.8 },
  })
  expect(item).toMatchObject({ id: '1234', emergencydata: { latitude: 1, longitude: 103 } })
  expect(item.safezonedata).toEqual({ longitude: 103.8 })
  const json = NotificationListItem.toJson(item)
  expect(json).toMatchObject({ notif_type: 'Emergency Notif', notif_date: null })
  for (const key of ['data', 'safezonedata', 'addrel']) expect(json).not.toHaveProperty(key)
})

test.each([
  [{ peerid: 'mia' }, { notifType: 'chat', chatData: { isGroup: false, peerId: 'mia' } }],
  [
    { peerid: '+1', notification_type: 'PRE_CHAT_MESSAGE' },
    { notifType: 'chat', notificationType: 'PRE_CHAT_MESSAGE' },
  ],
  [
    { groupid: 'g', articleid: '7' },
    { notifType: 'post', data: { articleid: '7' }, chatData: { isGroup: true, groupId: 'g' } },
  ],
  [
    { latitude: '1.5', longitude: '0' },
    { notifType: 'safezone', safezonedata: { latitude: 1.5, longitude: undefined } },
  ],
  [{ other: 'x' }, { notifType: 'system' }],
])('a push message with %j', (push, item) => {
  expect(fromFirebase(push as Record<string, string>)).toMatchObject(item)
})
