import { expect, test } from 'vitest'
import { MessageType, messageOfMap } from '@/platform/messages/ChatMessage'
import { groupMenuActions } from './groupMenuActions'

const { text, image, sos } = MessageType

test.each([
  ['the user’s own text', { type: text }, true, ['dltforeveryone', 'copy', 'forward']],
  ["somebody else's picture", { type: image }, false, ['forward']],
  ['a deleted text', { type: text, isDeleted: true }, false, ['copy']],
  ['the user’s own SOS', { type: sos }, true, ['dltforeveryone']],
  ["somebody else's SOS", { type: sos }, false, []],
])('in a group, the menu of %s has the right actions', (_, message, isMine, expected) => {
  expect(groupMenuActions(messageOfMap(message), isMine)).toEqual(expected)
})
