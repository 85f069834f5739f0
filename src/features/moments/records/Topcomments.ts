import { anyText, cutNumber, flag, list, name, onDevice, text } from '@/core/records/fields'
import { asFlag } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'
import { Replies } from './Replies'

const fields = {
  id: cutNumber('id', 0),
  /** The author's token. */
  token: anyText('token', 1),
  usertype: anyText('usertype', 2),
  createddate: anyText('createddate', 3),
  name: name('name', 4),
  username: anyText('username', 5),
  avatar: anyText('avatar', 6),
  alias: anyText('alias', 7),
  /** Text, emoji or the address of a voice clip: `readComment` tells which. */
  comment: anyText('comment', 8),
  countcomment: cutNumber('countcomment', 9),
  countlikes: cutNumber('countlikes', 10),
  likedbyme: flag('likedbyme', 11),
  audiowaves: text('audiowaves', 13),
  /** An empty list is drawn as a box, an undefined one isn't. */
  replies: list(Replies, 'replies', 14).leftOutWhenAbsent(),
  reservedFlagA: onDevice(asFlag, 12).orElse(false),
  reservedFlagB: onDevice(asFlag, 15).orElse(true),
}

/** A comment on a post. */
export const Topcomments = record('Topcomments', fields, 8)
export type Topcomments = RecordOf<typeof fields>

/** A reply in the form in which pages draw comments. */
export const asTopcomment = (reply: Replies): Topcomments => Topcomments.create(reply)
