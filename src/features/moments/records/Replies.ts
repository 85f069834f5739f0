import { flag, integer, name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id', 0),
  token: text('token', 1),
  usertype: text('usertype', 2),
  createddate: text('createddate', 3),
  name: name('name', 4),
  username: text('username', 5),
  avatar: text('avatar', 6),
  alias: text('alias', 7),
  comment: text('comment', 8),
  countcomment: integer('countcomment', 9),
  countlikes: integer('countlikes', 10),
  likedbyme: flag('likedbyme', 11),
  audiowaves: text('audiowaves', 12),
}

/** A reply to a comment. Replies have no replies of their own. */
export const Replies = record('Replies', fields, 17)
export type Replies = RecordOf<typeof fields>
