import { createContext, useContext } from 'react'
import type { OpenChat } from './OpenChat'

export const ChatContext = createContext<OpenChat | undefined>(undefined)

/** The open chat in which something is drawn; another one may lie above or below it. */
export function useChat(): OpenChat {
  const chat = useContext(ChatContext)
  if (!chat) throw new Error('This belongs into an open chat.')
  return chat
}
