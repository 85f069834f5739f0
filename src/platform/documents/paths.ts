import type { Path } from './documentTypes'

/** Where the document database and the file storage keep things. Every path is said here. */
const root = ['prod', 'prod']

/** A user's number is the phone number of an adult, the user name of a child. */
export const users: Path = [...root, 'users']
export const userPath = (userNo: string): Path => [...users, userNo]
export const userSettingPath = (userNo: string, name: string): Path => [
  ...userPath(userNo),
  'settings',
  name,
]
export const chatsWithPath = (userNo: string): Path => [
  ...userPath(userNo),
  'chatsWith',
  'chatsWith',
]

/** The user's calls, each under the time at which the server began it. */
export const callHistoryPath = (userNo: string): Path => [...userPath(userNo), 'callhistory']
/** Each side of a call has one of it, and a document of its own as long as it goes on. */
export const callRecordPath = (userNo: string, timestamp: number): Path => [
  ...callHistoryPath(userNo),
  String(timestamp),
]
export const callPath = (userNo: string): Path => [...root, 'call', userNo]
/** Where a phone hears of a call that its user has missed. */
export const missedCallPath = (userNo: string): Path => [...userPath(userNo), 'recent', 'callended']

export const devices: Path = [...root, 'device']
export const devicePath = (imei: string): Path => [...devices, imei]
/** Where a watch answers the question for its place. */
export const watchLocationPath = (imei: string): Path => [
  ...devicePath(imei),
  'deviceStream',
  'location',
]

/** Where a watch answers the question for the heart rate. */
export const heartRatePath = (imei: string): Path => [
  ...devicePath(imei),
  'deviceStream',
  'heartrate',
]

export const rooms: Path = [...root, 'messages']
export const roomPath = (chatId: string): Path => [...rooms, chatId]
export const messagesPath = (chatId: string): Path => [...rooms, chatId, chatId]
export const messagePath = (chatId: string, docId: string): Path => [...messagesPath(chatId), docId]

/** Where two talk who aren't contacts yet; a room is named like those of chats. */
export const preChatPath = (room: string): Path => [...root, 'prechat', room]
export const preChatMessagesPath = (room: string): Path => [...preChatPath(room), room]

export const groups: Path = [...root, 'groups']
export const groupPath = (groupId: string): Path => [...groups, groupId]
export const groupMessagesPath = (groupId: string): Path => [...groups, groupId, 'groupChats']
export const groupMessagePath = (groupId: string, docId: string): Path => [
  ...groupMessagesPath(groupId),
  docId,
]

/** What all users together have written in groups. */
export const chatFiguresPath: Path = [...root, 'dashboard', 'chatdata']

/** What the maker sets for everybody. */
export const settingPath = (name: string): Path => [...root, 'settings', name]
export const unsubscribePath = (id: string): Path => [...root, 'tempUnsubscribeTokens', id]

/** Whether the plan of a watch with a card of its own is paid. */
export const subscriptionPath = (imei: string): Path => [...root, 'subscriptions', imei]

/** Of a file in the storage. */
export const mediaPath = (chatId: string, name: string): Path => ['+00_CHAT_MEDIA', chatId, name]
export const groupMediaPath = (groupId: string, name: string): Path => [
  '+00_GROUP_MEDIA',
  groupId,
  name,
]
