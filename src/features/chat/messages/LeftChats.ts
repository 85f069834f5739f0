import type { Held } from './ChatMessageRepository'

declare module '@/core/registry' {
  interface Registered {
    LeftChats: LeftChats
  }
}

interface LeftChat {
  /** The user may not see messages older than this. */
  joinedTimestamp: number
  newest: Held[]
  totalMessages: number
}

/** The newest messages of each chat when it was left, to be shown at once the next time. */
export type LeftChats = Map<string, LeftChat>
