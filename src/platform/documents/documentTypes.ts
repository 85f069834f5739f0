/** Collection, document, collection, document … Users' numbers are among the segments. */
export type Path = readonly string[]
export type Data = Record<string, unknown>

export interface Origin {
  /** False for what the client knows by itself: its unsent writes, or nothing without a line. */
  isFromServer: boolean
  hasPendingWrites: boolean
}

export interface DocumentSnapshot extends Origin {
  id: string
  /** Absent when there is no such document. */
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
  /** `field` "__name__" stands for the document's id; a list leads into a map. */
  where?: {
    field: string | FieldPlace
    is: '==' | '!=' | '>=' | '>' | '<=' | '<' | 'in' | 'array-contains'
    value: unknown
  }[]
  orderBy?: { field: string; direction?: 'asc' | 'desc' }[]
  /** Values of the order's fields behind which the result begins. */
  startAfter?: unknown[]
  limit?: number
}

/** The messages of one chat, from a time on. */
export interface MessageSource {
  collection: Path
  chatId: string
  /** The signed-in user's number, as messages carry it. */
  userId: string
  from: number
}

/** One of several writes that happen together. A change is refused where there is no document. */
export type Write = { path: Path } & (
  | { set: Data }
  | { merge: Data }
  | { change: Data }
  | { delete: true }
)

/** A place inside a document, as a list: names of fields may hold dots and plus signs. */
export type FieldPlace = readonly string[]

const OPERATION = '#operation'

export type Operation =
  | { [OPERATION]: 'increment'; by: number }
  | { [OPERATION]: 'addToList' | 'removeFromList'; items: unknown[] }
  | { [OPERATION]: 'removeField' }

/** Values that the server works out when it writes them. */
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
