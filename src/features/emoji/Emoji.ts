import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** How often the user has sent it. */
  counter: integer('counter', 0),
  id: integer('id', 1),
  isactive: flag('isactive', 2),
  islocked: flag('islocked', 3),
  /** Its position in the set. */
  seq: integer('seq', 4),
  soundurl: text('soundurl', 5),
  type: text('type', 6),
  /** Address of the picture or the animation file. */
  url: text('url', 7),
  key: text('key', 8),
  thumbnail: text('thumbnail', 9),
  unlockmessage: text('unlockmessage', 10),
}

/** One emoji of a set. */
export const Emoji = record('Emoji', fields, 19)
export type Emoji = RecordOf<typeof fields>
