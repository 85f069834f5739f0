/** Collection, document, collection, document and so on. Some segments are users' phone numbers. */
export type Path = readonly string[]
export type Data = Record<string, unknown>

export interface Origin {
  /** False for data from the client itself: its pending writes, or its cache while offline. */
  isFromServer: boolean
  hasPendingWrites: boolean
}

export interface DocumentSnapshot extends Origin {
  id: string
  /** Undefined if there is no such document. */
  data?: Data
}

export interface DocumentChange {
  kind: 'added' | 'modified' | 'removed'
  id: string
  data: Data
  hasPendingWrites: boolean
}

export interface QuerySnapshot extends Origin {
  documents: { id: string; data: Data; hasPendingWrites: boolean }[]
  changes: DocumentChange[]
}

export interface Query {
  collection: Path
  /** The `field` "__name__" is the document's id; a list is a path inside a map. */
  where?: {
    field: string | FieldPlace
    is: '==' | '!=' | '>=' | '>' | '<=' | '<' | 'in' | 'array-contains'
    value: unknown
  }[]
  orderBy?: { field: string; direction?: 'asc' | 'desc' }[]
  /** Values of the `orderBy` fields after which the result starts. */
  startAfter?: unknown[]
  limit?: number
}

/** Selects the messages of one chat from a certain time on. */
export interface MessageSource {
  collection: Path
  chatId: string
  /** The signed-in user's number, as messages carry it. */
  userId: string
  from: number
  /** The fields that are true when a message was deleted. */
  deletionFlags: readonly string[]
}

/** A chat whose messages are being sent to the message store. */
export interface FollowedMessages {
  /** Also follows older messages, down to this time and a little further. */
  reach: (time: number) => void
  stop: () => void
}

/** One of several writes in a transaction. `change` fails if the document is missing. */
export type Write = { path: Path } & (
  | { set: Data }
  | { merge: Data }
  | { change: Data }
  | { delete: true }
)

/**
 * The path of a field inside a document. It is a list, since field names may contain dots and plus
 * signs.
 */
export type FieldPlace = readonly string[]

const OPERATION = '#operation'

export type Operation =
  | { [OPERATION]: 'increment'; by: number }
  | { [OPERATION]: 'addToList' | 'removeFromList'; items: unknown[] }
  | { [OPERATION]: 'removeField' }

/** Values that the server calculates when it writes them. */
export const increment = (by: number): Operation => ({ [OPERATION]: 'increment', by })
export const addToList = (...items: unknown[]): Operation => ({ [OPERATION]: 'addToList', items })
export const removeFromList = (...items: unknown[]): Operation => ({
  [OPERATION]: 'removeFromList',
  items,
})
export const removeField: Operation = { [OPERATION]: 'removeField' }

export function isOperation(value: unknown): value is Operation {
  return typeof value === 'object' && value !== null && OPERATION in value
}

export function operationOf(operation: Operation): Operation[typeof OPERATION] {
  return operation[OPERATION]
}
