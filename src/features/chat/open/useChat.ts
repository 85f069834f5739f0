import { createContext, useContext } from 'react'
import type { ChatMainController } from '../private/ChatMainController'

export const ChatContext = createContext<ChatMainController | undefined>(undefined)

/** The open chat in which something is drawn; another one may lie above or below it. */
export function useChat(): ChatMainController {
  const chat = useContext(ChatContext)
  if (!chat) throw new Error('This belongs into an open chat.')
  return chat
}
