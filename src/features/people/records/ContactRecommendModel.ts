import { integer, list, name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const friendFields = {
  mutualavatar: text('mutualavatar'),
  mutualname: name('mutualname'),
  mutualtoken: text('mutualtoken'),
}

/** A friend whom the user shares with a recommended person. */
export const MutualDetails = record('MutualDetails', friendFields)
export type MutualDetails = RecordOf<typeof friendFields>

const fields = {
  token: text('token'),
  username: text('username'),
  name: name('name'),
  avatar: text('avatar'),
  mutualdetails: list(MutualDetails, 'mutualdetails').orElse(() => []),
  /** The number of mutual friends. */
  mutualfriend: integer('mutualfriend'),
}

/** Somebody whom the user may know. */
export const ContactRecommendModel = record('ContactRecommendModel', fields)
export type ContactRecommendModel = RecordOf<typeof fields>
