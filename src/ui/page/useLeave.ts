import { useCallback } from 'react'
import { find } from '@/core/registry'
import { useBackButton } from './PageContext'

/** A page's way back, for its own arrow too: `controller` is asked before anything is lost. */
export function useLeave(controller: { mayLeave: () => Promise<boolean> }): () => Promise<void> {
  const mayLeave = useCallback(() => controller.mayLeave(), [controller])
  useBackButton(mayLeave)
  return async () => {
    if (await mayLeave()) await find('Navigator').back()
  }
}
