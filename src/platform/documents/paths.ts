import type { Path } from './documentTypes'

/** All paths in the document database and the file storage. */
const root = ['prod', 'prod']

/** `userNo` is an adult's phone number or a child's user name. */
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

/** The user's calls, each under the time at which it began at the server. */
export const callHistoryPath = (userNo: string): Path => [...userPath(userNo), 'callhistory']
/** Both sides of a call have such a record, and a document at `callPath` during the call. */
export const callRecordPath = (userNo: string, timestamp: number): Path => [
  ...callHistoryPath(userNo),
  String(timestamp),
]
export const callPath = (userNo: string): Path => [...root, 'call', userNo]
/** Tells the phone about a call that its user has missed. */
export const missedCallPath = (userNo: string): Path => [...userPath(userNo), 'recent', 'callended']

export const devices: Path = [...root, 'device']
export const devicePath = (imei: string): Path => [...devices, imei]
/** The watch writes its position here when it is requested. */
export const watchLocationPath = (imei: string): Path => [
  ...devicePath(imei),
  'deviceStream',
  'location',
]

/** The watch writes the heart rate here when it is requested. */
export const heartRatePath = (imei: string): Path => [
  ...devicePath(imei),
  'deviceStream',
  'heartrate',
]

export const rooms: Path = [...root, 'messages']
export const roomPath = (chatId: string): Path => [...rooms, chatId]
export const messagesPath = (chatId: string): Path => [...rooms, chatId, chatId]
export const messagePath = (chatId: string, docId: string): Path => [...messagesPath(chatId), docId]

/** The chat of two people who aren't contacts yet. `room` has the form of a chat id. */
export const preChatPath = (room: string): Path => [...root, 'prechat', room]
export const preChatMessagesPath = (room: string): Path => [...preChatPath(room), room]

export const groups: Path = [...root, 'groups']
export const groupPath = (groupId: string): Path => [...groups, groupId]
export const groupMessagesPath = (groupId: string): Path => [...groups, groupId, 'groupChats']
export const groupMessagePath = (groupId: string, docId: string): Path => [
  ...groupMessagesPath(groupId),
  docId,
]

/** Statistics about the messages in all groups. */
export const chatFiguresPath: Path = [...root, 'dashboard', 'chatdata']

/** Settings for all users. */
export const settingPath = (name: string): Path => [...root, 'settings', name]
export const unsubscribePath = (id: string): Path => [...root, 'tempUnsubscribeTokens', id]

/** Whether the plan is paid for a watch with its own SIM card. */
export const subscriptionPath = (imei: string): Path => [...root, 'subscriptions', imei]

/** The path of a file in the storage. */
export const mediaPath = (chatId: string, name: string): Path => ['+00_CHAT_MEDIA', chatId, name]
export const groupMediaPath = (groupId: string, name: string): Path => [
  '+00_GROUP_MEDIA',
  groupId,
  name,
]
