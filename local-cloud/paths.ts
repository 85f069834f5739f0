/**
 * Where the document database keeps things. The app says it for itself: if both read one
 * list, a slip in it would lead the phones past everybody else's, and no test would notice.
 */
const root = ['prod', 'prod']

export const users = [...root, 'users']
/** Users go by the phone number of an adult, the user name of a child. */
export const userPath = (number: string) => [...users, number]
export const partnersPath = (number: string) => [...userPath(number), 'chatsWith', 'chatsWith']

/** Both sides of a call have one for it, and another as long as it goes on. */
export const callRecordPath = (number: string, name: number) => [
  ...userPath(number),
  'callhistory',
  String(name),
]
export const callPath = (number: string) => [...root, 'call', number]

export const devicePath = (imei: string) => [...root, 'device', imei]
/** Where a watch answers a question of this kind. */
export const answerPath = (imei: string, kind: 'location' | 'heartrate') => [
  ...devicePath(imei),
  'deviceStream',
  kind,
]
export const subscriptionPath = (imei: string) => [...root, 'subscriptions', imei]

export const rooms = [...root, 'messages']
export const roomPath = (room: string) => [...rooms, room]
export const messagesPath = (room: string) => [...rooms, room, room]
/** Of two who aren't contacts yet. */
export const preChatPath = (room: string) => [...root, 'prechat', room]

export const groups = [...root, 'groups']
export const groupPath = (group: string) => [...groups, group]
export const groupMessagesPath = (group: string) => [...groups, group, 'groupChats']

export const chatFiguresPath = [...root, 'dashboard', 'chatdata']
export const settingPath = (name: string) => [...root, 'settings', name]
