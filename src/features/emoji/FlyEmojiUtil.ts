import { action, observable, observableRef } from 'mobx'
import { haptics } from '@/platform/device/haptics'
import type { Emoji } from './Emoji'
import { playEmojiSound, PopSounds } from './sounds'

declare module '@/core/registry' {
  interface Registered {
    FlyEmojiUtil: FlyEmojiUtil
  }
}

/** The emoji's id and how many times it was tapped. */
export interface EmojiBurst {
  id: number | undefined
  count: number
}

/** Called once for each burst. */
export type SendBurst = (emoji: Emoji, burst: EmojiBurst) => unknown

export interface ScreenPosition {
  x: number
  y: number
}

/** An emoji that is flying over the chat. */
export interface Flight {
  id: number
  url: string
  from: ScreenPosition
}

const MOST_TAPS = 999
const REPEAT_EVERY = 150
const HAND_OVER_AFTER = 300
const RESTING_HEIGHT = 40
const TALLEST = 120

/** Counts how often an animated emoji is tapped in a row, and passes on the burst when it ends. */
export class FlyEmojiUtil {
  @observable accessor tapCount = 0
  /** Height in px of the digits that show the count. */
  @observable accessor counterHeight = RESTING_HEIGHT
  @observableRef accessor flyingEmojis: readonly Flight[] = []

  private readonly popSounds = new PopSounds()
  private currentEmoji?: Emoji
  private onEmojiSend?: SendBurst
  private heldEmoji?: Emoji
  private lastFlight = 0
  private landed = 0
  private repeatTimer?: ReturnType<typeof setInterval>
  private sendTimer?: ReturnType<typeof setTimeout>

  get isLongPressing(): boolean {
    return this.heldEmoji !== undefined
  }

  @action onEmojiTap(emoji: Emoji, from: ScreenPosition, send?: SendBurst): void {
    if (this.tapCount >= MOST_TAPS) return
    clearTimeout(this.sendTimer)
    this.popSounds.play()
    if (this.currentEmoji && this.currentEmoji.id !== emoji.id) this.handOver()

    this.currentEmoji = emoji
    this.onEmojiSend = send
    const flight = { id: ++this.lastFlight, url: emoji.url ?? '', from }
    this.flyingEmojis = [...this.flyingEmojis, flight]
    this.tapCount++
    if (this.counterHeight < TALLEST) this.counterHeight = RESTING_HEIGHT + 2 * this.tapCount
    haptics.light()
  }

  /** Called when the finger is held on an emoji or slides to another one. */
  hold(emoji: Emoji, from: ScreenPosition, send?: SendBurst): void {
    if (emoji.islocked || this.heldEmoji?.id === emoji.id) return
    clearInterval(this.repeatTimer)
    this.heldEmoji = emoji
    this.repeatTimer = setInterval(() => this.onEmojiTap(emoji, from, send), REPEAT_EVERY)
  }

  letGo(): void {
    clearInterval(this.repeatTimer)
    this.heldEmoji = undefined
  }

  /** All flying emoji stay mounted until the last one has landed. */
  @action animationEnded(): void {
    if (++this.landed < this.flyingEmojis.length) return
    this.landed = 0
    this.flyingEmojis = []
    this.sendTimer = setTimeout(() => this.handOver(), HAND_OVER_AFTER)
  }

  /** Called when the page closes. An unfinished burst isn't sent. */
  @action end(): void {
    this.letGo()
    clearTimeout(this.sendTimer)
    this.landed = 0
    this.flyingEmojis = []
    this.resetCounter()
  }

  @action private handOver(): void {
    const { currentEmoji: emoji, tapCount: count } = this
    this.resetCounter()
    if (!emoji || count === 0) return
    playEmojiSound(emoji.soundurl)
    this.onEmojiSend?.(emoji, { id: emoji.id, count })
  }

  private resetCounter(): void {
    this.currentEmoji = undefined
    this.tapCount = 0
    this.counterHeight = RESTING_HEIGHT
  }
}
