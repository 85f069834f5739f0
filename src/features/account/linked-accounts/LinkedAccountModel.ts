import { integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('ID'),
  createdAt: text('CreatedAt'),
  updatedAt: text('UpdatedAt'),
  deletedAt: text('DeletedAt'),
  usertoken: text('usertoken'),
  usertype: text('usertype'),
  /** "G" or "F", for the two makers whose accounts can be linked. */
  accounttype: text('accounttype'),
  accountid: text('accountid'),
  accountemail: text('accountemail'),
  accountavatar: text('accountavatar'),
}

/** An account elsewhere that also opens this one. */
export const LinkedAccountModel = record('LinkedAccountModel', fields)
export type LinkedAccountModel = RecordOf<typeof fields>
