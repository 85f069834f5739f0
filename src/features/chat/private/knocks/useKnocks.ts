import { useChat } from '../../open/useChat'
import type { Knocks } from './Knocks'

export function useKnocks(): Knocks {
  const { knocks } = useChat()
  if (!knocks) throw new Error('Groups have no knocks.')
  return knocks
}
