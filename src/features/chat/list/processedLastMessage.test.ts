import { expect, test } from 'vitest'
import { MessageType } from '@/platform/messages/ChatMessage'
import { noContent, type ChatroomContent } from './ChatroomContent'
import { encodeContent } from '../messages/messageContent'
import { processedLastMessage } from './processedLastMessage'

const { text, image, emoji, sos, custom, knock_request, contact_card } = MessageType
const [me, peer] = ['+1', '+2']

test.each<[string, Partial<ChatroomContent>]>([
  ['<b>hi</b>', { messageType: text, message: '<b>hi</b>' }],
  ['nim', { messageType: image, message: 'https://example.com/a.jpg' }],
  ['New emote', { messageType: emoji }],
  ['SOS!', { messageType: sos }],
  ['Knock knock', { messageType: knock_request }],
  ['Contact', { messageType: contact_card }],
  ['msgdeleted', { from: me, sd: true }],
  ['msgdeleted', { from: peer, rd: true }],
  ['still there', { from: peer, sd: true, message: 'still there' }],
  ['still there', { from: me, rd: true, message: 'still there' }],
  ['Come!', { messageType: custom, message: '{"message":"Come!"}' }],
  ['Come!', { messageType: custom, message: encodeContent('{"message":"Come!"}') }],
  ['New message!', { messageType: custom, message: '{"message":null}' }],
  ['{"message":5}', { messageType: custom, message: ' {"message":5} ' }],
  ['[1]', { messageType: custom, message: '[1]' }],
  ['no JSON', { messageType: custom, message: ' no JSON ' }],
])('the row says %j', (said, content) => {
  expect(processedLastMessage({ ...noContent, ...content }, me)).toBe(said)
})
