import type { GroupModel } from '@/features/groups/GroupModel'
import { joinedOnIn } from '@/features/groups/joinedOnIn'
import type { ChatMessage } from '@/platform/messages/ChatMessage'

type Written = Pick<ChatMessage, 'from' | 'timestamp'>
type Group = Pick<GroupModel, 'data' | 'memberslist'>

/** Everybody who can see a message, except who wrote it. Who came later sees none from before. */
export function audienceOf({ from, timestamp }: Written, { data, memberslist }: Group): string[] {
  return memberslist.filter((userNo) => userNo !== from && joinedOnIn(data, userNo) <= timestamp)
}

/** A member's field holds a time once the member has left the page, and else a truth value. */
export function readersOf(message: Written, group: Group): string[] {
  return audienceOf(message, group).filter((userNo) => {
    const visit = group.data[userNo]
    return typeof visit === 'boolean' || Number(visit) > message.timestamp
  })
}
