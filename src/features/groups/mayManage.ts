import type { GroupModel } from './GroupModel'

type Group = Pick<GroupModel, 'createdby' | 'adminlist'>

/**
 * Whether somebody may take a member out of a group, or give the member another role. The creator is
 * everybody's master, and nobody's subject.
 */
export function mayManage({ createdby, adminlist }: Group, userNo: string, member: string) {
  if (member === createdby) return false
  return userNo === createdby || (adminlist.includes(userNo) && !adminlist.includes(member))
}
