import { asFlag, asList, asText } from '@/core/records/kinds'
import { reportError } from '@/core/reportError'
import type { Data } from '@/platform/documents/documentTypes'
import type { DocumentsById } from '@/platform/documents/knownDocuments'
import { peerIn } from '../chatIds'
import { groupOf, type GroupModel } from '../group/GroupModel'
import { joinedOnIn } from '../group/joinedOnIn'

/** A room in the list of chats, with the signed-in user's settings for it. */
export interface ChatroomModel {
  /** Hidden by the user. */
  deleted: boolean
  /** Hidden by the other member of a personal room. */
  peerDeleted: boolean
  isgroup: boolean
  muted: boolean
  pinned: boolean
  /** The id of the room or group. */
  roomname: string
  touseravatar: string
  /** The other member's user number, or the group's name. */
  tousername: string
  /**
   * True while the user has the room open, otherwise the time of the last visit. Undefined before the
   * first.
   */
  lastSeen?: boolean | number
  /** When one of the others last left it, or 0. */
  othersLastSeen: number
  /** The user may not see messages older than this. */
  joinedTimestamp: number
  /** The group's record. Undefined in a personal room. */
  group?: GroupModel
}

export function personalChatroom(userNo: string, roomname: string, room: Data): ChatroomModel {
  const participants = asList(asText).fromJson(room.participants, 'participants')
  const peer = peerIn(roomname, userNo, participants)
  return {
    deleted: flagIn(room, `${userNo}-isDeleted`),
    peerDeleted: flagIn(room, `${peer}-isDeleted`),
    isgroup: false,
    muted: flagIn(room, `${userNo}-muted`),
    pinned: flagIn(room, `${userNo}-pinned`),
    roomname,
    touseravatar: asText.fromJson(room.photourl ?? '', 'photourl'),
    tousername: peer,
    lastSeen: lastSeenIn(room[userNo]),
    othersLastSeen: lastSeenBy([peer], room),
    joinedTimestamp: wholeNumber(room[`${userNo}_isDeleted_timestamp`]),
  }
}

export function groupChatroom(userNo: string, roomname: string, document: Data): ChatroomModel {
  const group = groupOf(document)
  const { name = '', photourl = '' } = group
  return {
    deleted: false,
    peerDeleted: false,
    isgroup: true,
    muted: asList(asText)
      .fromJson(document.muted ?? [], 'muted')
      .includes(userNo),
    pinned: flagIn(document, `${userNo}-pinned`),
    roomname,
    touseravatar: photourl,
    tousername: name,
    lastSeen: lastSeenIn(document[userNo]),
    othersLastSeen: lastSeenBy(
      group.memberslist.filter((one) => one !== userNo),
      document,
    ),
    joinedTimestamp: joinedOnIn(document, userNo),
    group,
  }
}

type Read = (roomname: string, document: Data) => ChatroomModel

/**
 * Keeps the last readable state of a room, or only the last readable name of a group, since any member
 * can write an unreadable one.
 */
export function lastReadable(read: Read) {
  return (found: DocumentsById, known: DocumentsById): DocumentsById =>
    Object.fromEntries(
      Object.entries(found).map(([id, room]) => {
        const last = known[id]
        if (!last) return [id, room]
        if (readRooms({ [id]: room }, read).size === 0) return [id, last]
        const isNameLost = 'name' in last && typeof room.name !== 'string'
        return [id, isNameLost ? { ...room, name: last.name } : room]
      }),
    )
}

/** Reads the rooms of a query, without those that can't be read. */
export function readRooms(documents: DocumentsById, read: Read): Map<string, ChatroomModel> {
  const rooms = new Map<string, ChatroomModel>()
  for (const [id, document] of Object.entries(documents)) {
    try {
      rooms.set(id, read(id, document))
    } catch (error) {
      reportError('ChatroomModel', new Error(`chatID: ${id}, Error: ${String(error)}`))
    }
  }
  return rooms
}

const flagIn = (data: Data, name: string): boolean => asFlag.fromJson(data[name] ?? false, name)

function lastSeenIn(value: unknown): boolean | number | undefined {
  return typeof value === 'boolean' || typeof value === 'number' ? value : undefined
}

function lastSeenBy(people: readonly string[], room: Data): number {
  return Math.max(0, ...people.map((userNo) => wholeNumber(room[userNo])))
}

function wholeNumber(value: unknown): number {
  const number = Number(value ?? 0)
  return Number.isInteger(number) ? number : 0
}
