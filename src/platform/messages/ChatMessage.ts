import { flag, integer, nested, text } from '@/core/records/fields'
import { asIs, asList, ifReadable, RecordError, type Kind } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'

export const MessageType = {
  text: 0,
  image: 1,
  video: 2,
  doc: 3,
  location: 4,
  contact: 5,
  audio: 6,
  emoji: 7,
  sos: 8,
  custom: 9,
  knock_request: 10,
  knock_image: 11,
  knock_video: 12,
  call: 13,
  contact_card: 14,
} as const
export type MessageType = (typeof MessageType)[keyof typeof MessageType]

export const ChatMessageType = { personal: 0, group: 1, groupAction: 2 } as const
export type ChatMessageType = (typeof ChatMessageType)[keyof typeof ChatMessageType]

const typeNames = Object.keys(MessageType)

export function nameOfType(type: MessageType): string {
  return typeNames[type]!
}

/** A kind whose values are never stored in a box. */
function jsonKind<T>(fromJson: Kind<T>['fromJson'], toJson: Kind<T>['toJson']): Kind<T> {
  return { fromJson, toJson, fromBox: fromJson, toBox: toJson }
}

function asOneOf<T extends number>(numbers: Record<string, T>): Kind<T> {
  const known = Object.values(numbers)
  return jsonKind(
    (value, path) => {
      if (!known.includes(value as T)) throw new RecordError(path, 'a known number', value)
      return value as T
    },
    (value) => value,
  )
}

const asMap = jsonKind<Record<string, unknown>>(
  (value, path) => {
    if (typeof value !== 'object' || value === null || Array.isArray(value))
      throw new RecordError(path, 'an object', value)
    return value as Record<string, unknown>
  },
  (value) => value,
)

const reactionFields = { emoji: text('emoji').required(), time: integer('time').required() }
const Reaction = record('SingleReaction', reactionFields)

export interface SingleReaction extends RecordOf<typeof reactionFields> {
  userId: string
}

export interface EmojiReaction {
  reactions: SingleReaction[]
}

/** Reactions are stored by user, one level below a key of the same name. */
const asReactions = jsonKind<EmojiReaction>(
  (value, path) => {
    const byUser = asMap.fromJson(asMap.fromJson(value, path).reactionEmoji ?? {}, path)
    const reactions = Object.entries(byUser).flatMap(([userId, reaction]) => {
      const read = ifReadable(() => Reaction.fromJson(reaction, `${path}.${userId}`))
      return read ? { userId, ...read } : []
    })
    return { reactions }
  },
  ({ reactions }) => ({
    reactionEmoji: Object.fromEntries(
      reactions.map((reaction) => [reaction.userId, Reaction.toJson(reaction)]),
    ),
  }),
)

const asQuote = jsonKind<ChatMessage>(
  (value, path) => messageOfMap(value, path),
  (message) => mapOfMessage(message),
)

const asTexts = jsonKind<string[]>(
  (value, path) =>
    asList(asIs)
      .fromJson(value, path)
      .filter((item) => typeof item === 'string'),
  (value) => value,
)

const fields = {
  docId: text('docId').orElse(''),
  avatar: text('avatar').orElse(''),
  /** The text's UTF-8 bytes as Base64, wherever the message is stored. */
  content: text('content').orElse(''),
  from: text('from').orElse(''),
  iDfltrd: text('iDfltrd').orElse(''),
  id: text('id').orElse(''),
  name: text('name').orElse(''),
  isForward: flag('isForward').orElse(false),
  isReply: flag('isReply').orElse(false),
  /** Hidden for the receiver. */
  rd: flag('rd').orElse(false),
  /** The quoted message, as it was when the reply was written. */
  replyToMsgDoc: nested(asQuote, 'replyToMsgDoc').ifReadable(),
  /** Hidden for the sender. */
  sd: flag('sd').orElse(false),
  sname: text('sname').orElse(''),
  timestamp: integer('timestamp').orElse(0),
  to: text('to').orElse(''),
  type: nested(asOneOf(MessageType), 'type').required(),
  /** The name of the type. In notices about a group, the code of the action. */
  typeName: text('typeName').orElse(''),
  imagePost: text('imagePost').ifReadable(),
  postID: text('postID').ifReadable(),
  reactionEmoji: nested(asReactions, 'reactionEmoji').ifReadable(),
  /** False until the server has the message. */
  isDelivered: flag('isDelivered').orElse(false),
  chatMessageType: nested(asOneOf(ChatMessageType), 'chatMessageType').orElse(
    ChatMessageType.personal,
  ),
  /** Deleted for everyone in a group. */
  isDeleted: flag('isDeleted').orElse(false),
  /**
   * The people that a notice about a group names. Any member can write such a notice, so the content
   * may be anything.
   */
  list: nested(asTexts, 'list')
    .ifReadable()
    .orElse(() => []),
  metadata: nested(asMap, 'metadata').ifReadable(),
}

const Message = record('ChatMessage', fields)

/** One message of a private or group chat. */
export interface ChatMessage extends RecordOf<typeof fields> {}

/** The form in which another message quotes this one, in the document database and in the store. */
export function mapOfMessage(message: ChatMessage): unknown {
  return Message.toJson(message)
}

export function messageOfMap(map: unknown, path?: string): ChatMessage {
  const message = Message.fromJson(map, path)
  return {
    ...message,
    typeName: nameOfType(message.type),
    imagePost: message.imagePost ?? '',
    postID: message.postID ?? '',
    metadata: message.metadata ?? {},
  }
}

/** Reads a message document of a private room or a group. */
export function messageOfDocument(docId: string, data: Record<string, unknown>): ChatMessage {
  const isGroup = 'sendby' in data
  // Notices about a group have a code in place of the number of the type.
  const code = typeof data.type === 'string' ? data.type : undefined
  const isAction = isGroup && code !== undefined
  const message = messageOfMap({
    ...data,
    docId,
    from: isGroup ? data.sendby : data.from,
    type: code === undefined ? data.type : MessageType.text,
    reactionEmoji: data.reactionEmoji && { reactionEmoji: timed(data.reactionEmoji) },
    isDelivered: true,
    chatMessageType: isAction
      ? ChatMessageType.groupAction
      : isGroup
        ? ChatMessageType.group
        : ChatMessageType.personal,
  })
  return code === undefined ? message : { ...message, typeName: code }
}

/** Some reactions were stored without their time. */
function timed(reactions: object): unknown {
  return Object.fromEntries(
    Object.entries(reactions).map(([userId, reaction]) => [
      userId,
      { time: Date.now(), ...(reaction as object) },
    ]),
  )
}
