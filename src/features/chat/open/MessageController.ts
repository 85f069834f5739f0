import { action, observable } from 'mobx'
import { inBackground } from '@/core/inBackground'
import { ChatMessageType, MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import type { ChatMessageRepository } from '../messages/ChatMessageRepository'

/** The methods of the list on screen. */
export interface MessageListView {
  scrollToNewest(): void
  scrollTo(docId: string): void
}

/** How many pages are loaded at most to find a quoted message. */
const MOST_PAGES = 25

/** The loaded messages, and which of them show their times. */
export class MessageController {
  /** The timestamps of the messages that show their time. */
  readonly timeShown = observable.set<number>()
  list?: MessageListView

  constructor(private readonly repository: ChatMessageRepository) {}

  /** The newest first. */
  get messages(): readonly ChatMessage[] {
    return this.repository.chatMessages
  }

  /** The pictures and videos among the loaded messages, the newest first. */
  getMediaList(): ChatMessage[] {
    return this.messages.filter(
      ({ type, chatMessageType }) =>
        (type === MessageType.image || type === MessageType.video) &&
        chatMessageType !== ChatMessageType.groupAction,
    )
  }

  /** The current state of a message, if it is loaded. It may have been deleted since. */
  asNow(before: ChatMessage): ChatMessage {
    return this.messages.find(({ docId }) => docId === before.docId) ?? before
  }

  @action toggleTime({ timestamp }: ChatMessage): void {
    if (!this.timeShown.delete(timestamp)) this.timeShown.add(timestamp)
  }

  /** Loads older messages when the list has been scrolled to its start. */
  pagination(): void {
    if (!this.repository.hasMoreMessages) return
    inBackground('MessageController.pagination', this.repository.loadChatMessages())
  }

  showNewest(): void {
    this.list?.scrollToNewest()
  }

  /**
   * Scrolls to a quoted message, and loads older pages until it is found. The sender counts too, since
   * two people may write to a group in the same millisecond.
   */
  async showQuoted({ from, timestamp }: Pick<ChatMessage, 'from' | 'timestamp'>): Promise<void> {
    const quoted = () =>
      this.messages.find((message) => message.timestamp === timestamp && message.from === from)
    for (let page = 0; page < MOST_PAGES && !quoted(); page++) {
      const oldest = this.messages.at(-1)?.timestamp ?? 0
      if (oldest < timestamp || !this.repository.hasMoreMessages) return
      await this.repository.loadChatMessages()
    }
    const { docId } = quoted() ?? {}
    if (docId) this.list?.scrollTo(docId)
  }
}
