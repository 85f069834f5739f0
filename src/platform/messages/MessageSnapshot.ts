/** What the document database tells about the messages of one chat. */
export interface MessageSnapshot {
  chatId: string
  /** The signed-in user's number, as messages carry it. */
  userId: string
  /** The time from which on the snapshot covers the chat, itself included. */
  from: number
  isFromServer: boolean
  changes: MessageChange[]
  /**
   * The ids of all documents that the snapshot holds, changed or not, and those among them with
   * unsent writes. It goes along whenever the snapshot before was none or not from the server.
   */
  present?: { ids: string[]; pendingIds: string[] }
}

export interface MessageChange {
  kind: 'added' | 'modified' | 'removed'
  docId: string
  data: Record<string, unknown>
  hasPendingWrites: boolean
}
