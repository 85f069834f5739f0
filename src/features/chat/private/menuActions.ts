import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { isLottieMessage } from '../messages/newMessage'
import { isHidden } from '../open/isHidden'
import type { MenuAction } from '../open/MessageMenu'

/** What can be done with a message of a private chat, in the menu's order. */
export function menuActions(message: ChatMessage, isMine: boolean): MenuAction[] {
  const { type, sd } = message
  if (type === MessageType.call) return ['delete']
  const actions: MenuAction[] = ['dltforme']
  if (isMine && !sd) actions.push('dltforeveryone')
  actions.push('reply')
  if (type === MessageType.text) actions.push('copy')
  if (!isHidden(message, isMine) && !isLottieMessage(message)) actions.push('forward')
  return actions
}
