import type { Held } from './ChatMessageRepository'

declare module '@/core/registry' {
  interface Registered {
    LeftChats: LeftChats
  }
}

interface LeftChat {
  /** Since when its messages are the user's to see. */
  joinedTimestamp: number
  newest: Held[]
  totalMessages: number
}

/** What each chat showed at its end when it was left: whoever comes back sees that at once. */
export type LeftChats = Map<string, LeftChat>
