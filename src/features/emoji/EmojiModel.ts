import type { Emoji } from './Emoji'

/** "N" keyboard, "A" animated, "R" reactions, "RE" recently used. */
export type EmojiPageType = 'N' | 'A' | 'R' | 'RE'

/** One page of the emoji keyboard. */
export interface EmojiModel {
  emoji: Emoji[]
  type: EmojiPageType
}

const PAGE_SIZE = 12

export function pagesOf(emoji: readonly Emoji[], type: EmojiPageType): EmojiModel[] {
  const count = Math.ceil(emoji.length / PAGE_SIZE)
  return Array.from({ length: count }, (_, page) => ({
    emoji: emoji.slice(page * PAGE_SIZE, (page + 1) * PAGE_SIZE),
    type,
  }))
}

/** The ten most used emoji, without unused ones. Those without a counter come last. */
export function mostUsed(emoji: readonly Emoji[]): Emoji[] {
  return emoji
    .filter(({ counter }) => counter !== 0)
    .toSorted((a, b) => (b.counter ?? 0) - (a.counter ?? 0))
    .slice(0, 10)
}
