import { useCallback } from 'react'
import { find } from '@/core/registry'
import { useBackButton } from './PageContext'

/**
 * Returns a function that goes back if `controller.mayLeave` allows it. The phone's back button asks it
 * too.
 */
export function useLeave(controller: { mayLeave: () => Promise<boolean> }): () => Promise<void> {
  const mayLeave = useCallback(() => controller.mayLeave(), [controller])
  useBackButton(mayLeave)
  return async () => {
    if (await mayLeave()) await find('Navigator').back()
  }
}
