import { useEffect, useReducer } from 'react'
import { find } from '@/core/registry'

const MINUTE = 60_000

/** ms until `end` by the network's time, updated every minute. */
export function useTimeLeft(end: number): number {
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  const left = end - find('NetworkTime').now()
  useEffect(() => {
    if (left < 0 || left === Infinity) return undefined
    const timer = setTimeout(redraw, (left % MINUTE) + 1)
    return () => clearTimeout(timer)
  })
  return left
}
