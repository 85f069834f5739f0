import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { mayForward } from '../forward/mayForward'
import type { MenuAction } from '../open/MessageMenu'

/** What can be done with a message of a group, in the menu's order. */
export function groupMenuActions(message: ChatMessage, isMine: boolean): MenuAction[] {
  const actions: MenuAction[] = []
  if (isMine) actions.push('dltforeveryone')
  if (message.type === MessageType.text) actions.push('copy')
  if (!message.isDeleted && mayForward(message)) actions.push('forward')
  return actions
}
