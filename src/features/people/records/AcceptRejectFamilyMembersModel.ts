import { anyText, flag } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  familyToken: anyText('FamilyToken'),
  isSuccess: flag('IsSuccess'),
}

/** The response after accepting an invitation: the family that the user belongs to now. */
export const AcceptRejectFamilyMembersModel = record('AcceptRejectFamilyMembersModel', fields)
export type AcceptRejectFamilyMembersModel = RecordOf<typeof fields>
