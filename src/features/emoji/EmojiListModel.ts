import { anyText, list } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { Emoji } from './Emoji'

const fields = {
  // Never stored, since the reactions stay on the phone after signing out.
  usertoken: anyText('usertoken', 0).storedAsAbsent(),
  emoji: list(Emoji, 'emoji', 1).leftOutWhenAbsent(),
}

/** A set of emoji, with one user's counters and locks. */
export const EmojiListModel = record('EmojiListModel', fields, 18)
export type EmojiListModel = RecordOf<typeof fields>
