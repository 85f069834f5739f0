import { action, observable, observableRef } from 'mobx'
import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import type { Emoji } from './Emoji'
import type { EmojiModel } from './EmojiModel'

/** Where the keyboard is open, which decides on its tabs. */
export type EmojiSource = 'chat' | 'groupChat' | 'shoutout'

/** The key of the emoji that sends a knock instead of itself. */
export const KNOCK = 'normal_emoji_1'

type Tab = 'recent' | 'normal' | 'animated'

const TABS: Record<EmojiSource, readonly Tab[]> = {
  chat: ['recent', 'normal', 'animated'],
  groupChat: ['recent', 'normal'],
  shoutout: ['recent', 'normal'],
}

/** The tabs of an open emoji keyboard, each with its pages. */
export class EmojiPages {
  @observable accessor tab: Tab = 'recent'
  @observable accessor isLoaded = false
  @observableRef accessor recent: readonly EmojiModel[] = []
  @observableRef accessor normal: readonly EmojiModel[] = []
  @observableRef accessor animated: readonly EmojiModel[] = []

  constructor(
    private readonly source: EmojiSource,
    private readonly hasKnock: boolean,
  ) {}

  get tabs(): readonly Tab[] {
    return TABS[this.source]
  }

  /** Whether the open tab is empty because its emoji couldn't be loaded. */
  get isMissing(): boolean {
    return this[this.tab === 'recent' ? 'normal' : this.tab].length === 0
  }

  async load(): Promise<void> {
    const controller = find('EmojiController')
    try {
      const [normal, animated] = await Promise.all([
        controller.emojiList(this.hasKnock),
        controller.animateEmojiList(),
      ])
      this.keep(normal, animated, normal.length > 0 ? await this.recentPages() : [])
    } catch (error) {
      reportError('EmojiPages.load', error)
      this.keep([], [], [])
    }
  }

  @action select(tab: Tab): void {
    this.tab = tab
    if (tab === 'recent') void this.refreshRecent()
  }

  /** Doesn't reorder the open tab of recent emoji, or the next tap could hit the wrong one. */
  async countTap(): Promise<void> {
    if (this.tab !== 'recent') await this.refreshRecent()
  }

  private async refreshRecent(): Promise<void> {
    this.keepRecent(await this.recentPages())
  }

  private async recentPages(): Promise<EmojiModel[]> {
    const pages = await find('EmojiController').recentEmojiList()
    const isOffered = ({ key }: Emoji) => this.hasKnock || key !== KNOCK
    return pages.map((page) => ({ ...page, emoji: page.emoji.filter(isOffered) }))
  }

  @action private keep(
    normal: readonly EmojiModel[],
    animated: readonly EmojiModel[],
    recent: readonly EmojiModel[],
  ): void {
    Object.assign(this, { normal, animated, recent, isLoaded: true })
    const hasRecent = recent.some(({ emoji }) => emoji.length > 0)
    if (this.tab === 'recent' && !hasRecent && normal.length > 0) this.tab = 'normal'
  }

  @action private keepRecent(recent: readonly EmojiModel[]): void {
    this.recent = recent
  }
}
