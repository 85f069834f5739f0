import { useSyncExternalStore } from 'react'

const EVERY = 5000
const followers = new Set<() => void>()
let timer: ReturnType<typeof setInterval> | undefined

/** One timer for all subscribers. */
function follow(follower: () => void): () => void {
  followers.add(follower)
  timer ??= setInterval(() => followers.forEach((tell) => tell()), EVERY)
  return () => {
    followers.delete(follower)
    if (followers.size > 0) return
    clearInterval(timer)
    timer = undefined
  }
}

/** A text that changes with time, like "today". The component is redrawn when it does. */
export function useTimely(say: () => string): string {
  return useSyncExternalStore(follow, say)
}
