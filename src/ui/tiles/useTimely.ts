import { useSyncExternalStore } from 'react'

const EVERY = 5000
const followers = new Set<() => void>()
let timer: ReturnType<typeof setInterval> | undefined

/** One clock for all that follow it. */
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

/** A text that time itself changes, like "today": whoever shows it is drawn anew when it does. */
export function useTimely(say: () => string): string {
  return useSyncExternalStore(follow, say)
}
