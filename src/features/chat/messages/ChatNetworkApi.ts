import type { Path } from '@/platform/documents/documentTypes'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import type { Side } from './messageTime'

/** What the remote side must know of a message to find it. */
export type SentMessage = Pick<ChatMessage, 'docId' | 'timestamp' | 'from'>

/** The remote side of one chat. What it does ends when the server has it. */
export interface ChatNetworkApi {
  readonly chatId: string
  /** The other one's number; absent in a group. */
  readonly peerNo?: string
  /** Where the chat's message documents lie. */
  readonly messages: Path
  /** In whose milliseconds the signed-in user writes, where ids don't name their writer. */
  readonly side?: Side
  /** In place of its `former` documents, if any arrived. Without a line it fails, as `isNoLine` tells. */
  sendChatMessage(message: ChatMessage, former: string[]): Promise<void>
  /** The next message asks the server whether the user may write here. A group always does. */
  doubt?(): void
  /** Takes documents back that may be there. */
  withdrawChatMessages(docIds: string[]): Promise<void>
  /** Ends with the address of the file, whose name ends in `extension`. */
  uploadMedia(message: ChatMessage, file: Blob, extension: string): Promise<string>
  /** Lets the watches of the other members know; nobody waits for it. */
  notifyWatch(message: ChatMessage): void
  /** Hides it for the signed-in user; nobody can do that in a group. */
  deleteChatMessageForSender?(message: SentMessage, isOwnMessage: boolean): Promise<void>
  deleteChatMessageForEveryone(message: SentMessage): Promise<void>
  /** What became of a knock; groups have none. */
  onUpdateMessage?(docId: string, content: string): Promise<void>

  /** Each user has one reaction to a message; without an emoji it is taken back. */
  react(docId: string, emoji?: string): Promise<void>
  /** The user looks at the chat from now on, and then, since this time, no more. */
  enter(): void
  leave(time: number): Promise<void>

  /** What only two people tell each other: that one is writing, and a burst of emoji. */
  setTyping?(isTyping: boolean): void
  sendEmojiSpam?(burst: { id: number; count: number }): void
}
