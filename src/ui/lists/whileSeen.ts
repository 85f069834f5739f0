import { observeElementOffset, observeElementRect } from '@tanstack/react-virtual'

// A list behind another tab or page reports a height and a scroll position of 0. These options of a virtual
// list ignore both.

export const observeSeenRect: typeof observeElementRect<HTMLElement> = (list, tell) =>
  observeElementRect(list, (room) => room.height > 0 && tell(room))

/** The library also reads the position of a list that is covered while it still scrolls. */
export const observeSeenOffset: typeof observeElementOffset<HTMLElement> = (list, tell) =>
  observeElementOffset(list, (offset, isScrolling) => {
    const isSeen = !!list.scrollElement?.clientHeight
    tell(isSeen ? offset : (list.scrollOffset ?? 0), isScrolling)
  })
