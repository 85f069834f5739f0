import { observeElementRect, type Rect, type Virtualizer } from '@tanstack/react-virtual'

export type RowList = Virtualizer<HTMLDivElement, HTMLDivElement>

/**
 * The scroll position in the list of messages. It stays at the end until the user scrolls away, and then at
 * the messages on screen, also when the keyboard opens or closes.
 */
export class ListPlace {
  isAtEnd = true
  private top = 0
  private length = 0
  private room = 0
  /** The list's height when another page covered it. */
  private coveredLength?: number

  /** To be called at every scroll. */
  see({ scrollTop, scrollHeight, clientHeight }: HTMLElement): void {
    // The browser itself moves a list that gets more room than it needs.
    if (clientHeight !== this.room) return
    if (scrollHeight - clientHeight - scrollTop < 2) this.isAtEnd = true
    // A list that shrinks moves by itself, but no farther than it shrinks.
    else if (this.top - scrollTop > Math.max(0, this.length - scrollHeight)) this.isAtEnd = false
    this.top = scrollTop
    this.length = scrollHeight
  }

  /**
   * A page that lies above takes all room away for a while. The list can't move then, though it may
   * get longer, mostly by older messages: it catches up when its room is back.
   */
  readonly observeRoom = (list: RowList, tell: (room: Rect) => void) =>
    observeElementRect(list, (room) => {
      if (room.height === 0) {
        this.coveredLength ??= list.getTotalSize()
        return
      }
      tell(room)
      const before = this.room || room.height
      const length = list.getTotalSize()
      const added = length - (this.coveredLength ?? length)
      this.coveredLength = undefined
      this.room = room.height
      if (before === room.height && added === 0) return
      if (this.isAtEnd) list.scrollToEnd()
      else list.scrollToOffset(this.top + added + before - room.height)
    })
}
