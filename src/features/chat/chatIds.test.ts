import { expect, test } from 'vitest'
import { isCreatorOf, peerIn, roomOf } from './chatIds'

test.each([
  ['+15550001', '+15550002', '+15550002-+15550001'],
  ['+15550001', 'mia.berg', 'mia.berg-+15550001'],
  ['+4915550003', '+15550009', '+15550009-+4915550003'],
  ['zoe', 'amy', 'amy-zoe'],
  ['abc', 'abc', 'abc-abc'],
])('%s and %s agree on one room', (one, other, room) => {
  expect([roomOf(one, other), roomOf(other, one)]).toEqual([room, room])
})

test.each([
  ['111-222', '222', '111'],
  ['+1555-+15551', '+1555', '+15551'],
  ['mia-may-+1555', '+1555', 'mia-may'],
  ['111-222', '333', ''],
])('in %s the peer of %s is %s', (room, own, peer) => expect(peerIn(room, own)).toBe(peer))

test.each([
  ['65--123', '65', true],
  ['165--123', '65', false],
  ['65--123', '5', false],
  ['65--123', '123', false],
])('%s was created by %s: %s', (groupId, userNo, expected) => {
  expect(isCreatorOf(groupId, userNo)).toBe(expected)
})
