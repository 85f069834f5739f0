import { createContext, useContext } from 'react'
import type { OpenChat } from './OpenChat'

export const ChatContext = createContext<OpenChat | undefined>(undefined)

/** The open chat that a component belongs to. Other chats may be open above or below it. */
export function useChat(): OpenChat {
  const chat = useContext(ChatContext)
  if (!chat) throw new Error('This component works only inside an open chat.')
  return chat
}
