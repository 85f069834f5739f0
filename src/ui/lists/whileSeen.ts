import { observeElementOffset, observeElementRect } from '@tanstack/react-virtual'

// A list behind another tab or page has no height and is at 0. These options of a virtual list ignore that.

export const observeSeenRect: typeof observeElementRect<HTMLElement> = (list, tell) =>
  observeElementRect(list, (room) => room.height > 0 && tell(room))

/** A list that was left while it still moved is asked for its place once more. */
export const observeSeenOffset: typeof observeElementOffset<HTMLElement> = (list, tell) =>
  observeElementOffset(list, (offset, isScrolling) => {
    const isSeen = !!list.scrollElement?.clientHeight
    tell(isSeen ? offset : (list.scrollOffset ?? 0), isScrolling)
  })
