import { find } from '@/core/registry'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import type { Emoji } from './Emoji'
import { emojisBox } from './emojiBoxes'
import { EmojiListModel } from './EmojiListModel'

declare module '@/core/registry' {
  interface Registered {
    EmojiService: EmojiService
  }
}

/** The keyboard's set, the reactions, and the animated emoji. */
export type EmojiType = 'N' | 'R' | 'A'

/** Loads the sets of emoji, and tells the server how often the user sends each one. */
export class EmojiService extends BaseService {
  getEmojiAsset(emojitype: EmojiType): Answer<EmojiListModel> {
    return this.read(
      '/api/etc/emojiasset',
      { usertoken: this.ownToken, emojitype, devicetype: 'P' },
      EmojiListModel.fromJson,
    )
  }

  /** `used` holds the emoji whose counters have changed. */
  async updateEmojiCount(used: EmojiListModel): Answer {
    await keepCounters(used.emoji ?? [])
    return this.tell('/api/etc/emoji', JSON.stringify(EmojiListModel.toJson(used)))
  }
}

async function keepCounters(used: Emoji[]): Promise<void> {
  const box = await find('HiveHelper').getBox(emojisBox)
  const set = box.get('emojis')
  if (typeof set !== 'object') return
  const counters = new Map(used.map(({ id, counter }) => [id, counter]))
  const byId = new Map<number | undefined, Emoji>()
  for (const emoji of set.emoji ?? []) {
    const counter = counters.has(emoji.id) ? counters.get(emoji.id) : emoji.counter
    if (!byId.has(emoji.id)) byId.set(emoji.id, { ...emoji, counter })
  }
  await box.put('emojis', { ...set, emoji: [...byId.values()] })
}
