import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import type { MenuAction } from '../open/MessageMenu'

/** What can be done with a message of a private chat, in the menu's order. */
export function menuActions({ type, sd }: ChatMessage, isMine: boolean): MenuAction[] {
  if (type === MessageType.call) return ['delete']
  const actions: MenuAction[] = ['dltforme']
  if (isMine && !sd) actions.push('dltforeveryone')
  actions.push('reply')
  if (type === MessageType.text) actions.push('copy')
  return actions
}
