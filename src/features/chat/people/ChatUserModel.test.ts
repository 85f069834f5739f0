import { expect, test } from 'vitest'
import { ChatUserModel } from './ChatUserModel'

test('a member with unreadable values still has a name', () => {
  const odd = { height: '170', weight: {}, gender: 1, notificationTokens: 'abc' }
  expect(ChatUserModel.fromJson({ ...odd, nickname: 'Ann' })).toMatchObject({
    nickname: 'Ann',
    notificationTokens: [],
  })
})
