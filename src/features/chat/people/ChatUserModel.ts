import { cutNumber, flag, list, nested, number, text } from '@/core/records/fields'
import { asText, type Kind } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'

/** One key holds three things: true online, a text for whom the member writes to, or a time. */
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

/** An odd value where no chat looks costs nobody their name. */
const fields = {
  avatar: text('avatar').orElse(''),
  chatStatus: cutNumber('chatStatus').ifReadable(),
  gender: text('gender').ifReadable(),
  height: number('height').ifReadable(),
  /** The token under which relations and the pages of people know the member. */
  id: text('id').orElse(''),
  isAdult: flag('isAdult').orElse(false),
  /** Whether the member uses the app now. */
  lastSeen: presence((value) => value === true || typeof value === 'string'),
  /** The user number of the peer to whom the member writes now, or the empty text. */
  phoneNo: presence((value) => (typeof value === 'string' ? value : '')),
  /** When the member last left the app, or 0. */
  lastSeenTime: presence((value) => (Number.isInteger(value) ? (value as number) : 0)),
  nickname: text('nickname').orElse(''),
  notificationTokens: list(asText, 'notificationTokens')
    .ifReadable()
    .orElse(() => []),
  /** The member's user number: messages, reactions and rooms name members by it. */
  phone: text('phone').orElse(''),
  username: text('username').orElse(''),
  weight: number('weight').ifReadable(),
}

/** A member of a chat, as the member's own document tells. */
export const ChatUserModel = record('ChatUserModel', fields)
export type ChatUserModel = RecordOf<typeof fields>
