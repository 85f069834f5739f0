import { anyText, cutNumber, flag, list, name, onDevice, text } from '@/core/records/fields'
import { asAnyText, asFlag, asText } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'
import { QuiroMomentsModelPostitem } from './QuiroMomentsModelPostitem'
import { Topcomments } from './Topcomments'

const fields = {
  /** Grows with time. */
  id: cutNumber('id', 0),
  creatortoken: anyText('creatortoken', 1),
  /** "PARENT" for an adult. */
  creatortype: anyText('creatortype', 2),
  createddate: anyText('createddate', 3),
  /** The ids of the roles that may see it, joined by ",": always from 1 up to the widest. */
  viewrole: anyText('viewrole', 4),
  /** The caption, or the address of a voice caption. */
  content: anyText('content', 6),
  avatar: anyText('avatar', 7),
  username: anyText('username', 8),
  name: name('name', 9),
  alias: anyText('alias', 10),
  likes: cutNumber('likes', 12),
  comments: cutNumber('comments', 13),
  mypost: flag('mypost', 14),
  mykidspost: flag('mykidspost', 15),
  /** Whether the author is a child whose administrator is the user. */
  myadminkidpost: flag('myadminkidpost', 16),
  likedbyme: flag('likedbyme', 17),
  imagefile: list(asAnyText, 'imagefile', 5).leftOutWhenAbsent(),
  topcomments: list(Topcomments, 'topcomments', 11).leftOutWhenAbsent(),
  collageimage: text('collageimage', 20).leftOutWhenAbsent(),
  postitem: list(QuiroMomentsModelPostitem, 'postitem', 22).leftOutWhenAbsent(),
  reservedFlagA: onDevice(asFlag, 18).orElse(false),
  reservedFlagB: onDevice(asFlag, 19).orElse(true),
  reservedText: onDevice(asText, 21),
}

/** A post of the family feed. */
export const QuiroMomentsModel = record('QuiroMomentsModel', fields, 9)
export type QuiroMomentsModel = RecordOf<typeof fields>
