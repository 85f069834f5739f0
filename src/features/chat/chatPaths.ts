import type { Path } from '@/platform/documents/documentTypes'

const root = ['prod', 'prod']

/** Where the document database keeps chats and those who write them. */
export const userPath = (userNo: string): Path => [...root, 'users', userNo]
export const chatsWithPath = (userNo: string): Path => [
  ...userPath(userNo),
  'chatsWith',
  'chatsWith',
]
export const rooms: Path = [...root, 'messages']
export const roomPath = (chatId: string): Path => [...rooms, chatId]
export const messagesPath = (chatId: string): Path => [...rooms, chatId, chatId]
export const messagePath = (chatId: string, docId: string): Path => [
  ...rooms,
  chatId,
  chatId,
  docId,
]
export const groups: Path = [...root, 'groups']
export const groupPath = (groupId: string): Path => [...groups, groupId]
export const groupMessagesPath = (groupId: string): Path => [...groups, groupId, 'groupChats']
export const unsubscribePath = (id: string): Path => [...root, 'tempUnsubscribeTokens', id]
export const mediaPath = (chatId: string, name: string): Path => ['+00_CHAT_MEDIA', chatId, name]
