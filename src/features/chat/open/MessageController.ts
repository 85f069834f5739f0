import { action, observable } from 'mobx'
import { inBackground } from '@/core/inBackground'
import { ChatMessageType, MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import type { ChatMessageRepository } from '../messages/ChatMessageRepository'

/** What the list on screen can do. */
export interface MessageListView {
  scrollToNewest(): void
  scrollTo(docId: string): void
}

/** How many pages are loaded at most to find a quoted message. */
const MOST_PAGES = 25

/** The messages that are loaded, and those whose times are shown. */
export class MessageController {
  /** The times of the messages whose time line is open. */
  readonly timeShown = observable.set<number>()
  list?: MessageListView

  constructor(private readonly repository: ChatMessageRepository) {}

  /** The newest first. */
  get messages(): readonly ChatMessage[] {
    return this.repository.chatMessages
  }

  /** The pictures and films among the loaded messages, the newest first. */
  getMediaList(): ChatMessage[] {
    return this.messages.filter(
      ({ type, chatMessageType }) =>
        (type === MessageType.image || type === MessageType.video) &&
        chatMessageType !== ChatMessageType.groupAction,
    )
  }

  /** A quoted message as it is now, if it is among the loaded ones: it may have been deleted since. */
  asNow(quoted: ChatMessage): ChatMessage {
    return this.messages.find(({ docId }) => docId === quoted.docId) ?? quoted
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
   * Leads to a message that another one quotes, also when it wasn't loaded yet. Two people may write to
   * a group in the same millisecond.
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
