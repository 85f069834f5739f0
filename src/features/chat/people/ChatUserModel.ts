import { cutNumber, flag, list, name, nested, number, text } from '@/core/records/fields'
import { asText, type Kind } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'
import type { Person } from '@/features/people/Person'

/**
 * The key `lastSeen` holds one of three things: true while the member is online, the user number of the
 * peer to whom they are typing, or the time when they left.
 */
function presence<T>(read: (lastSeen: unknown) => T) {
  const kind: Kind<T> = {
    fromJson: read,
    fromBox: read,
    toJson: (value) => value,
    toBox: (value) => value,
  }
  return nested(kind, 'lastSeen')
    .neverWritten()
    .orElse(() => read(undefined))
}

/**
 * Unreadable values are ignored in fields that chats don't need, so that the member still has a name.
 */
const fields = {
  avatar: text('avatar').orElse(''),
  chatStatus: cutNumber('chatStatus').ifReadable(),
  gender: text('gender').ifReadable(),
  height: number('height').ifReadable(),
  /** The member's token, as in the list of contacts. */
  id: text('id').orElse(''),
  isAdult: flag('isAdult').orElse(false),
  /** Whether the member uses the app now. */
  lastSeen: presence((value) => value === true || typeof value === 'string'),
  /** The user number of the peer to whom the member is typing, or the empty text. */
  phoneNo: presence((value) => (typeof value === 'string' ? value : '')),
  /** When the member last left the app, or 0. */
  lastSeenTime: presence((value) => (Number.isInteger(value) ? (value as number) : 0)),
  nickname: name('nickname').orElse(''),
  notificationTokens: list(asText, 'notificationTokens')
    .ifReadable()
    .orElse(() => []),
  /** The member's user number: messages, reactions and rooms name members by it. */
  phone: text('phone').orElse(''),
  username: text('username').orElse(''),
  weight: number('weight').ifReadable(),
}

/** A member of a chat, read from the member's own document. */
export const ChatUserModel = record('ChatUserModel', fields)
export type ChatUserModel = RecordOf<typeof fields>

export const personOfMember = ({ id: token, username, isAdult }: ChatUserModel): Person => ({
  token,
  username,
  isAdult,
})
