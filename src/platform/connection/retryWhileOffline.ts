import { accountScope } from '@/core/accountScope'
import { findIfPresent } from '@/core/registry'
import { whenBackOnline } from './isOffline'
import { isNoConnection } from './NoConnection'

const SHORTEST_PAUSE = 2000
const LONGEST_PAUSE = 30_000

/** What ends the pauses that are running. */
const pauses = new Set<() => void>()

/** Repeats `work` while it fails with `NoConnection`. Rejects when the account closes. */
export async function retryWhileOffline<T>(work: () => Promise<T>): Promise<T> {
  const { signal } = accountScope
  for (let pause = SHORTEST_PAUSE; ; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    signal?.throwIfAborted()
    try {
      return await work()
    } catch (error) {
      if (!isNoConnection(error)) throw error
    }
    findIfPresent('Connectivity')?.doubt()
    await connectionOr(pause)
  }
}

/** Lets everything that waits for a connection try at once, because the user asks for it. */
export function tryAtOnce(): void {
  for (const end of pauses) end()
}

/** Resolves when the connection is back, or after the pause: not every loss is noticed. */
function connectionOr(pause: number): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      stop()
      clearTimeout(timer)
      pauses.delete(end)
      resolve()
    }
    pauses.add(end)
    const timer = setTimeout(end, pause)
    const stop = whenBackOnline(end)
  })
}
