import { useEffect, useState } from 'react'
import { nextFrame } from '@/core/nextFrame'

/**
 * False until the component's first frame is on screen. A page slides in sooner if the rest of it waits
 * for the second frame.
 */
export function useHasAppeared(): boolean {
  const [hasAppeared, setAppeared] = useState(false)
  useEffect(() => {
    void nextFrame().then(() => setAppeared(true))
  }, [])
  return hasAppeared
}
