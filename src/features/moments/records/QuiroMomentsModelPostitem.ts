import { anyText } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** "IMAGE" or "VIDEO". */
  itemtype: anyText('itemtype', 0),
  itemurl: anyText('itemurl', 1),
  itemthumbnail: anyText('itemthumbnail', 2),
}

/** A picture or video of a post. */
export const QuiroMomentsModelPostitem = record('QuiroMomentsModelPostitem', fields, 20)
export type QuiroMomentsModelPostitem = RecordOf<typeof fields>
