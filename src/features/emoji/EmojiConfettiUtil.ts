import { action, observableRef } from 'mobx'
import type { Emoji } from './Emoji'

declare module '@/core/registry' {
  interface Registered {
    EmojiConfettiUtil: EmojiConfettiUtil
  }
}

/** A burst of emoji that another person sent. */
export interface Confetti {
  id: number
  emoji: Emoji
  count: number
}

const MOST_COPIES = 30

/** The bursts on screen. They are removed together, when the last one has faded. */
export class EmojiConfettiUtil {
  @observableRef accessor confettiViews: readonly Confetti[] = []
  private lastId = 0
  private ended = 0

  @action startAnimation(count: number, emoji: Emoji): void {
    if (!emoji.url) return
    const confetti = { id: ++this.lastId, emoji, count: Math.min(count, MOST_COPIES) }
    this.confettiViews = [...this.confettiViews, confetti]
  }

  @action animationEnded(): void {
    if (++this.ended === this.confettiViews.length) this.end()
  }

  /** Also called when the page closes. */
  @action end(): void {
    this.ended = 0
    this.confettiViews = []
  }
}
