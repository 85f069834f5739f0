import { momentOf } from '@/core/dates/momentOf'
import type { Data } from '@/platform/documents/documentTypes'
import { peerIn } from '../chatIds'

/** The presence of both members in a private room. */
export interface ChatStatusData {
  peer: string
  currentUser: string
  /** Whether each has the room open now. */
  peerOnline: boolean
  currentUserOnline: boolean
  /** When each last left the room, or 0. */
  peerLastSeen: number
  currentUserLastSeen: number
  /** Emoji bursts that wait to be played for the signed-in user. */
  confetti: readonly unknown[]
  /** The signed-in user has cleared all older messages; 0 if none. */
  deletedTimestamp: number
}

/** The status until the room's document has loaded. */
export const unknownStatus: ChatStatusData = {
  peer: '',
  currentUser: '',
  peerOnline: false,
  currentUserOnline: false,
  peerLastSeen: 0,
  currentUserLastSeen: 0,
  confetti: [],
  deletedTimestamp: 0,
}

export function chatStatusOf(chatId: string, room: Data, currentUser: string): ChatStatusData {
  const peer = peerIn(chatId, currentUser, room.participants)
  const confetti = room[`${currentUser}-confetti`]
  return {
    peer,
    currentUser,
    peerOnline: room[peer] === true,
    currentUserOnline: room[currentUser] === true,
    peerLastSeen: timeOf(room[peer]),
    currentUserLastSeen: timeOf(room[currentUser]),
    confetti: Array.isArray(confetti) ? confetti : [],
    deletedTimestamp: timeOf(room[`${currentUser}_isDeleted_timestamp`]),
  }
}

/** Presence fields hold true or a time. */
function timeOf(value: unknown): number {
  return Number.isInteger(value) && momentOf(value as number) ? (value as number) : 0
}
