import { useEffect, useState } from 'react'

/**
 * False until the component's first frame is on screen. A page slides in sooner if the rest of it waits
 * for the second frame.
 */
export function useHasAppeared(): boolean {
  const [hasAppeared, setAppeared] = useState(false)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    // The frame is painted after its animation callbacks, so a timer is needed as well.
    const frame = requestAnimationFrame(() => (timer = setTimeout(() => setAppeared(true))))
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    }
  }, [])
  return hasAppeared
}
