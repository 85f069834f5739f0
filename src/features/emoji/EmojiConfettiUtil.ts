import { action, observableRef } from 'mobx'
import type { Emoji } from './Emoji'

declare module '@/core/registry' {
  interface Registered {
    EmojiConfettiUtil: EmojiConfettiUtil
  }
}

/** One burst that another person sent. */
export interface Confetti {
  id: number
  emoji: Emoji
  count: number
}

const MOST_COPIES = 30

/** The bursts that other people sent, on screen until the last one has faded. */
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

  /** Also when the page has gone. */
  @action end(): void {
    this.ended = 0
    this.confettiViews = []
  }
}
