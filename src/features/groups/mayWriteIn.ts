import type { GroupModel } from './GroupModel'

/** Whether a group takes messages from somebody, by its members and by its own rule. */
export function mayWriteIn({ type, adminlist, memberslist }: GroupModel, userNo: string): boolean {
  if (!memberslist.includes(userNo)) return false
  return type !== 'Only Admin Messages Allowed' || adminlist.includes(userNo)
}
