import { useChat } from '../../open/useChat'
import type { Knocks } from './Knocks'

export function useKnocks(): Knocks {
  const { knocks } = useChat()
  if (!knocks) throw new Error('Nobody knocks in a group.')
  return knocks
}
