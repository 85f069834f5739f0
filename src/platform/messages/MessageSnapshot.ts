import type { DocumentChange } from '../documents/documentTypes'

/** A part of a chat's history: from `since` on, up to `until`, which may be infinite. */
export interface HistoryPart {
  since: number
  until: number
}

/** Changes in the messages of one chat, from the document database. */
export interface MessageSnapshot {
  chatId: string
  /** The signed-in user's number, as messages carry it. */
  userId: string
  /** The part that the snapshot has whole. Absent if it has only some messages, such as deleted ones. */
  part?: HistoryPart
  isFromServer: boolean
  changes: DocumentChange[]
  /**
   * The ids of all documents in the snapshot, changed or not, and of those with unsent writes. Present
   * when the previous snapshot didn't come from the server, and in the first one.
   */
  present?: { ids: string[]; pendingIds: string[] }
}
