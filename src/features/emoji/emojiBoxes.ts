import { asInteger, type Kind } from '@/core/records/kinds'
import { accountBox, phoneBox } from '@/platform/boxes/HiveHelper'
import { EmojiListModel } from './EmojiListModel'

type Entry = EmojiListModel | number

const kindOf = (value: unknown) =>
  (typeof value === 'number' ? asInteger : EmojiListModel) as Kind<Entry>

/** Each box stores its set under its own name, and the set's version under "EMOJI_VERSION". */
const asEntry: Kind<Entry> = {
  fromJson: (value, path) => kindOf(value).fromJson(value, path),
  fromBox: (value, path) => kindOf(value).fromBox(value, path),
  toJson: (value) => kindOf(value).toJson(value),
  toBox: (value) => kindOf(value).toBox(value),
}

// These two hold the user's own counters and locks, which the next user mustn't get.
export const emojisBox = accountBox('emojis', asEntry)
export const animatedEmojisBox = accountBox('animated_emojis', asEntry)
export const reactionEmojisBox = phoneBox('reaction_emojis', asEntry)
