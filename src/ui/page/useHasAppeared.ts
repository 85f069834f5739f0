import { useEffect, useState } from 'react'

/**
 * False until the first picture of what is drawn here is on the screen. A page that slides in is seen
 * sooner when the rest of it comes with the second picture.
 */
export function useHasAppeared(): boolean {
  const [hasAppeared, setAppeared] = useState(false)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    // The picture is painted after all that was asked for its frame.
    const frame = requestAnimationFrame(() => (timer = setTimeout(() => setAppeared(true))))
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    }
  }, [])
  return hasAppeared
}
