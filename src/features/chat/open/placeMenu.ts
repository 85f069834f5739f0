export interface MenuSpace {
  /** Of the page, without what the system covers. */
  top: number
  bottom: number
  bubbleTop: number
  bubbleHeight: number
  menuHeight: number
  hasReactions: boolean
}

/** Of the bar with the reactions, and between the parts. */
const BAR = 48
const GAP = 5

/**
 * Where the reactions, the pressed bubble and the menu stand, one below the other: at the bubble's
 * own place when all of it fits, else moved so far that it does. A bubble too tall is cut.
 */
export function placeMenu(space: MenuSpace) {
  const { top, bottom, bubbleTop, bubbleHeight, menuHeight, hasReactions } = space
  const above = hasReactions ? BAR + GAP : 0
  const below = GAP + menuHeight
  const height = Math.min(bubbleHeight, bottom - top - above - below)
  const lowest = bottom - below - height
  const picture = Math.max(top + above, Math.min(bubbleTop, lowest))
  return { reactions: picture - above, picture, height, menu: picture + height + GAP }
}
