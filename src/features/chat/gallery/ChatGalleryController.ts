import { action, computed, observable, observableRef } from 'mobx'
import { inBackground } from '@/core/inBackground'
import type { ChatUserModel } from '../people/ChatUserModel'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { StateController } from '@/ui/controllers/StateController'
import { getMessageTextTimestamp, getWhen } from '../chatTimes'
import { copyIn, readCopy } from '../messages/mediaCopies'
import { readMedia } from '../messages/messageContent'
import { isHidden } from '../open/isHidden'
import type { OpenChat } from '../open/OpenChat'
import { saveImageToGallery, saveVideoToGallery } from '@/features/media/saving/saveMedia'

const OVERLAY_TIME = 5000
/**
 * Older pictures load when fewer than this are left. At most `MOST_PAGES` pages of messages are
 * searched for them.
 */
const NEAR_END = 3
const MOST_PAGES = 10

/** The pictures and videos of an open chat, the newest first, one of them on screen. */
export class ChatGalleryController extends StateController {
  @observable accessor index: number
  /** The overlay with sender, time and the button to save. */
  @observable accessor isOverlayVisible = true
  /** Doesn't change with new messages, so that no page moves. */
  @observableRef private accessor found: readonly ChatMessage[]
  private overlayTimer?: ReturnType<typeof setTimeout>

  constructor(
    private readonly chat: OpenChat,
    opened: ChatMessage,
  ) {
    super()
    this.found = this.findMedia()
    this.index = Math.max(
      0,
      this.found.findIndex(({ docId }) => docId === opened.docId),
    )
  }

  override onInit(): void {
    super.onInit()
    this.initializeOverlayTimer()
  }

  override onReady(): void {
    inBackground('ChatGalleryController.loadOlder', this.loadOlder())
  }

  override onClose(): void {
    super.onClose()
    clearTimeout(this.overlayTimer)
  }

  /** The same messages in their current state. */
  @computed get media(): readonly ChatMessage[] {
    const current = new Map(this.chat.messageController.messages.map((one) => [one.docId, one]))
    return this.found.map((one) => current.get(one.docId) ?? one)
  }

  get shown(): ChatMessage | undefined {
    return this.media[this.index]
  }

  /** Whether the message was deleted since the gallery was opened. */
  isGone(message: ChatMessage): boolean {
    return isHidden(message, this.chat.isMine(message))
  }

  /**
   * The sender of the picture on screen. For former members of a group, only the message contains the
   * name.
   */
  get senderUserModel(): Partial<ChatUserModel> {
    const { from = '', sname, avatar } = this.shown ?? {}
    const sender = this.chat.people.get(from) ?? { avatar, nickname: sname }
    return { ...sender, nickname: (this.chat.isGroup && sname) || this.chat.nameOf(from) }
  }

  getSendDate(): string {
    const { timestamp = 0 } = this.shown ?? {}
    return `${getWhen(new Date(timestamp))}, ${getMessageTextTimestamp(timestamp)}`
  }

  initializeOverlayTimer(): void {
    clearTimeout(this.overlayTimer)
    this.showOverlay()
    this.overlayTimer = setTimeout(() => this.hideOverlay(), OVERLAY_TIME)
  }

  @action showOverlay(): void {
    this.isOverlayVisible = true
  }

  @action hideOverlay(): void {
    this.isOverlayVisible = false
  }

  onTap(): void {
    if (!this.isOverlayVisible) return this.initializeOverlayTimer()
    clearTimeout(this.overlayTimer)
    this.hideOverlay()
  }

  @action onPageChange(index: number): void {
    this.index = index
    this.initializeOverlayTimer()
    inBackground('ChatGalleryController.loadOlder', this.loadOlder())
  }

  async save(): Promise<void> {
    if (!this.shown || this.isGone(this.shown)) return
    const waiting = copyIn(this.shown)
    const copy = waiting && (await readCopy(waiting))
    const source = copy ?? readMedia(this.shown.content).location
    if (this.shown.type === MessageType.video) await saveVideoToGallery(source)
    else await saveImageToGallery(`${Date.now()}.png`, source)
  }

  private findMedia(): ChatMessage[] {
    return this.chat.messageController.getMediaList().filter((message) => !this.isGone(message))
  }

  /** Adds older ones at the end, so that nothing on screen moves. */
  private async loadOlder(): Promise<void> {
    const { repository } = this.chat
    for (let page = 0; page < MOST_PAGES && !this.isClosed; page++) {
      if (this.found.length - this.index > NEAR_END || !repository.hasMoreMessages) return
      await repository.loadChatMessages()
      this.addOlder()
    }
  }

  @action private addOlder(): void {
    const oldest = this.found.at(-1)?.timestamp ?? Infinity
    const known = new Set(this.found.map(({ docId }) => docId))
    const older = this.findMedia().filter((one) => one.timestamp <= oldest && !known.has(one.docId))
    if (older.length > 0) this.found = [...this.found, ...older]
  }
}
