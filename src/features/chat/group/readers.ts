import type { ChatMessage } from '@/platform/messages/ChatMessage'
import type { GroupModel } from './GroupModel'
import { joinedOnIn } from './joinedOnIn'

type Written = Pick<ChatMessage, 'from' | 'timestamp'>
type Group = Pick<GroupModel, 'data' | 'memberslist'>

/** The members who can see a message: not its sender, nor those who joined later. */
export function audienceOf({ from, timestamp }: Written, { data, memberslist }: Group): string[] {
  return memberslist.filter((userNo) => userNo !== from && joinedOnIn(data, userNo) <= timestamp)
}

/** A member's field is true while the chat is open there, and then the time of leaving. */
export function readersOf(message: Written, group: Group): string[] {
  return audienceOf(message, group).filter((userNo) => {
    const visit = group.data[userNo]
    return typeof visit === 'boolean' || Number(visit) > message.timestamp
  })
}
