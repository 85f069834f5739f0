import { anyText, nested } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { FamilyPerson } from '@/features/contacts/records/FamilyPendingModel'

const childFields = {
  avatar: anyText('Avatar'),
  name: anyText('Name'),
  token: anyText('Token'),
}

export const TransferredChild = record('TransferredChild', childFields)
export type TransferredChild = RecordOf<typeof childFields>

const fields = {
  child: nested(TransferredChild, 'Child'),
  requestee: nested(FamilyPerson, 'Requestee'),
  requestor: nested(FamilyPerson, 'Requestor'),
  /** "ADD" while nobody has answered. */
  status: anyText('Status'),
}

/** A request to another parent to administer a child from now on. */
export const AdminTransferModel = record('AdminTransferModel', fields)
export type AdminTransferModel = RecordOf<typeof fields>

/** What the other parent answers. */
export type ChildTransferType = 'acceptTransfer' | 'rejectTransfer'
