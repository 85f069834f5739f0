import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** How often the user has sent it. */
  counter: integer('counter', 0),
  id: integer('id', 1),
  isactive: flag('isactive', 2),
  islocked: flag('islocked', 3),
  /** Its place in the set. */
  seq: integer('seq', 4),
  soundurl: text('soundurl', 5),
  type: text('type', 6),
  /** A picture, or the file of an animation. */
  url: text('url', 7),
  key: text('key', 8),
  thumbnail: text('thumbnail', 9),
  unlockmessage: text('unlockmessage', 10),
}

/** One emoji of a set. */
export const Emoji = record('Emoji', fields, 19)
export type Emoji = RecordOf<typeof fields>
