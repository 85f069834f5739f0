/** Changes in the messages of one chat, from the document database. */
export interface MessageSnapshot {
  chatId: string
  /** The signed-in user's number, as messages carry it. */
  userId: string
  /** The snapshot covers all messages from this time on, up to `until`, which may be infinite. */
  from: number
  until: number
  isFromServer: boolean
  changes: MessageChange[]
  /**
   * The ids of all documents in the snapshot, changed or not, and of those with unsent writes. Present
   * when the previous snapshot didn't come from the server, and in the first one.
   */
  present?: { ids: string[]; pendingIds: string[] }
}

export interface MessageChange {
  kind: 'added' | 'modified' | 'removed'
  docId: string
  data: Record<string, unknown>
  hasPendingWrites: boolean
}
