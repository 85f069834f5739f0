import { anyText, flag } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  familyToken: anyText('FamilyToken'),
  isSuccess: flag('IsSuccess'),
}

/** What comes back for accepting such an invitation: the family that the user now belongs to. */
export const AcceptRejectFamilyMembersModel = record('AcceptRejectFamilyMembersModel', fields)
export type AcceptRejectFamilyMembersModel = RecordOf<typeof fields>
