import type { GroupModel } from './GroupModel'

/** Whether a user may write in a group. Some groups allow only administrators to write. */
export function mayWriteIn({ type, adminlist, memberslist }: GroupModel, userNo: string): boolean {
  if (!memberslist.includes(userNo)) return false
  return type !== 'Only Admin Messages Allowed' || adminlist.includes(userNo)
}
