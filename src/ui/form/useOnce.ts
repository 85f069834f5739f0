import { useRef } from 'react'

/** Ignores calls while the action still runs. */
export function useOnce<A extends unknown[]>(
  action: ((...given: A) => unknown) | undefined,
): (...given: A) => Promise<void> {
  const isRunning = useRef(false)
  return async (...given) => {
    if (isRunning.current) return
    isRunning.current = true
    try {
      await action?.(...given)
    } finally {
      isRunning.current = false
    }
  }
}
