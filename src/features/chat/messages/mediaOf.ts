import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { KKChatMessage } from './KKChatMessage'
import { readMedia, writeMedia, type MediaContent } from './messageContent'
import { readRecord, writeRecord } from './recordContent'

const { video, knock_image, knock_video } = MessageType

export function isFilm({ type }: ChatMessage): boolean {
  return type === video || type === knock_video
}

/** The information about a message's file. The answer to a knock has it in a record of its own. */
export function mediaOf(message: ChatMessage): MediaContent {
  return readMedia(answerIn(message)?.mycontent ?? message.content)
}

export function withMedia(message: ChatMessage, media: MediaContent): ChatMessage {
  const answer = answerIn(message)
  const mycontent = writeMedia(media)
  const content = answer ? writeRecord(KKChatMessage, { ...answer, mycontent }) : mycontent
  return { ...message, content }
}

function answerIn({ type, content }: ChatMessage): KKChatMessage | undefined {
  const isAnswer = type === knock_image || type === knock_video
  return isAnswer ? readRecord(KKChatMessage, content) : undefined
}
