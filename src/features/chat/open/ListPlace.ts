import { observeElementRect, type Rect, type Virtualizer } from '@tanstack/react-virtual'

export type RowList = Virtualizer<HTMLElement, HTMLElement>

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

  /** Call it at every scroll. */
  see({ scrollTop, scrollHeight, clientHeight }: HTMLElement): void {
    // When the view's height changes, the browser scrolls by itself.
    if (clientHeight !== this.room) return
    if (scrollHeight - clientHeight - scrollTop < 2) this.isAtEnd = true
    // When the list shrinks, the browser scrolls up by the same height at most. Only the user scrolls
    // further.
    else if (this.top - scrollTop > Math.max(0, this.length - scrollHeight)) this.isAtEnd = false
    this.top = scrollTop
    this.length = scrollHeight
  }

  /**
   * A covered page has no height, so its list can't scroll, though older messages may be added. This
   * restores the position when the page is visible again.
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
