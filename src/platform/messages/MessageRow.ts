import { asInteger, asText } from '@/core/records/kinds'
import { mapOfMessage, messageOfMap, type ChatMessage } from './ChatMessage'

/** The columns of the message table, in their order. */
export const columns = {
  docId: 'TEXT',
  avatar: 'TEXT',
  content: 'TEXT',
  from_: 'TEXT',
  iDfltrd: 'TEXT',
  id: 'TEXT',
  name: 'TEXT',
  isForward: 'INTEGER',
  isReply: 'INTEGER',
  rd: 'INTEGER',
  replyToMsgDoc: 'TEXT',
  sd: 'INTEGER',
  sname: 'TEXT',
  timestamp: 'INTEGER',
  to_: 'TEXT',
  type: 'INTEGER',
  typeName: 'TEXT',
  imagePost: 'TEXT',
  postID: 'TEXT',
  reactionEmoji: 'TEXT',
  chatMessageType: 'INTEGER',
  isDeleted: 'INTEGER',
  list: 'TEXT',
  chatID: 'TEXT',
  isDelivered: 'INTEGER',
  userID: 'TEXT',
  metadata: 'TEXT',
} as const

export type Column = keyof typeof columns
export const columnNames = Object.keys(columns) as Column[]

type MayBeNull = 'replyToMsgDoc' | 'imagePost' | 'postID' | 'reactionEmoji' | 'list' | 'metadata'

/** A message as it is stored. */
export type MessageRow = {
  [C in Column]:
    | ((typeof columns)[C] extends 'TEXT' ? string : number)
    | (C extends MayBeNull ? null : never)
}

export function rowOfMessage(message: ChatMessage, chatId: string, userId: string): MessageRow {
  // Converting a message is slow, and few have a quote or reactions.
  const hasMaps = message.replyToMsgDoc || message.reactionEmoji
  const map = (hasMaps ? mapOfMessage(message) : {}) as Record<string, unknown>
  const jsonOf = (value: unknown = null) => (value === null ? null : JSON.stringify(value))
  return {
    docId: message.docId,
    avatar: message.avatar,
    content: message.content,
    from_: message.from,
    iDfltrd: message.iDfltrd,
    id: message.id,
    name: message.name,
    isForward: Number(message.isForward),
    isReply: Number(message.isReply),
    rd: Number(message.rd),
    replyToMsgDoc: jsonOf(map.replyToMsgDoc),
    sd: Number(message.sd),
    sname: message.sname,
    timestamp: message.timestamp,
    to_: message.to,
    type: message.type,
    typeName: message.typeName,
    imagePost: message.imagePost ?? null,
    postID: message.postID ?? null,
    reactionEmoji: jsonOf(map.reactionEmoji),
    chatMessageType: message.chatMessageType,
    isDeleted: Number(message.isDeleted),
    list: JSON.stringify(message.list),
    chatID: chatId,
    isDelivered: Number(message.isDelivered),
    userID: userId,
    metadata: JSON.stringify(message.metadata ?? null),
  }
}

/** Throws if the row isn't a valid message: an older version of the app may have written it. */
export function messageOfRow(row: MessageRow): ChatMessage {
  const text = (column: Column) => asText.fromJson(row[column], column)
  const metadata: unknown = JSON.parse(row.metadata ?? '{}')
  const message = messageOfMap(
    {
      docId: text('docId'),
      avatar: text('avatar'),
      content: text('content'),
      from: text('from_'),
      iDfltrd: text('iDfltrd'),
      id: text('id'),
      name: text('name'),
      isForward: row.isForward === 1,
      isReply: row.isReply === 1,
      rd: row.rd === 1,
      replyToMsgDoc: JSON.parse(row.replyToMsgDoc ?? 'null'),
      sd: row.sd === 1,
      sname: text('sname'),
      timestamp: asInteger.fromJson(row.timestamp, 'timestamp'),
      to: text('to_'),
      type: row.type,
      reactionEmoji: JSON.parse(row.reactionEmoji ?? 'null'),
      isDelivered: row.isDelivered === 1,
      chatMessageType: asInteger.fromJson(row.chatMessageType, 'chatMessageType'),
      isDeleted: row.isDeleted === 1,
      list: JSON.parse(row.list ?? '[]'),
      metadata,
    },
    'row',
  )
  return {
    ...message,
    typeName: text('typeName'),
    imagePost: row.imagePost ?? undefined,
    postID: row.postID ?? undefined,
    metadata: metadata === null ? undefined : message.metadata,
  }
}
