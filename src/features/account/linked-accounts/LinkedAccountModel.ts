import { integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('ID'),
  createdAt: text('CreatedAt'),
  updatedAt: text('UpdatedAt'),
  deletedAt: text('DeletedAt'),
  usertoken: text('usertoken'),
  usertype: text('usertype'),
  /** "G" for Google, "F" for Facebook. */
  accounttype: text('accounttype'),
  accountid: text('accountid'),
  accountemail: text('accountemail'),
  accountavatar: text('accountavatar'),
}

/** A Google or Facebook account with which the user can sign in. */
export const LinkedAccountModel = record('LinkedAccountModel', fields)
export type LinkedAccountModel = RecordOf<typeof fields>
