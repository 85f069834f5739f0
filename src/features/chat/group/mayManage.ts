import type { GroupModel } from './GroupModel'

type Group = Pick<GroupModel, 'createdby' | 'adminlist'>

/**
 * Whether a user may remove a member from a group or change the member's role. The creator may manage
 * everybody else, administrators only members who aren't administrators.
 */
export function mayManage({ createdby, adminlist }: Group, userNo: string, member: string) {
  if (member === createdby) return false
  return userNo === createdby || (adminlist.includes(userNo) && !adminlist.includes(member))
}
