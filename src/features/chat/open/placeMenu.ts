export interface MenuSpace {
  /** The upper end of the usable screen, in px, as are the others. */
  top: number
  bottom: number
  bubbleTop: number
  bubbleHeight: number
  menuHeight: number
  hasReactions: boolean
}

/** px: the height of the reactions, and the gap between the parts. */
const BAR = 48
const GAP = 5

/**
 * Places the reactions, the pressed bubble and the menu below each other. The bubble stays where it is
 * if everything fits, and moves as little as necessary otherwise. A bubble that is too tall is cut.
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
