/**
 * Paths in the document database. The app has a copy of its own: if both shared one list, no test would
 * notice a mistake in it.
 */
const root = ['prod', 'prod']

export const users = [...root, 'users']
/** `number` is the phone number of an adult or the user name of a child. */
export const userPath = (number: string) => [...users, number]
export const partnersPath = (number: string) => [...userPath(number), 'chatsWith', 'chatsWith']

/**
 * Both sides of a call have a record in their history, and a document at `callPath` while it goes on.
 */
export const callRecordPath = (number: string, name: number) => [
  ...userPath(number),
  'callhistory',
  String(name),
]
export const callPath = (number: string) => [...root, 'call', number]

export const devicePath = (imei: string) => [...root, 'device', imei]
/** Where a watch writes its response when asked for its location or heart rate. */
export const answerPath = (imei: string, kind: 'location' | 'heartrate') => [
  ...devicePath(imei),
  'deviceStream',
  kind,
]
export const subscriptionPath = (imei: string) => [...root, 'subscriptions', imei]

export const rooms = [...root, 'messages']
export const roomPath = (room: string) => [...rooms, room]
export const messagesPath = (room: string) => [...rooms, room, room]
/** The chat of two people who aren't contacts yet. */
export const preChatPath = (room: string) => [...root, 'prechat', room]

export const groups = [...root, 'groups']
export const groupPath = (group: string) => [...groups, group]
export const groupMessagesPath = (group: string) => [...groups, group, 'groupChats']

export const chatFiguresPath = [...root, 'dashboard', 'chatdata']
export const settingPath = (name: string) => [...root, 'settings', name]
