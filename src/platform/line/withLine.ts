import { reaction } from 'mobx'
import { accountScope } from '@/core/accountScope'
import { findIfPresent } from '@/core/registry'
import { isOffline } from './isOffline'
import { isNoLine } from './NoLine'

const SHORTEST_PAUSE = 2000
const LONGEST_PAUSE = 30_000

/** Repeats the work as long as only the line is missing, but not for the next account. */
export async function withLine<T>(work: () => Promise<T>): Promise<T> {
  const { signal } = accountScope
  for (let pause = SHORTEST_PAUSE; ; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    signal?.throwIfAborted()
    try {
      return await work()
    } catch (error) {
      if (!isNoLine(error)) throw error
    }
    findIfPresent('Connectivity')?.doubt()
    await lineOr(pause)
  }
}

/** Ends when the line is back, and at the latest after the pause: not every break is noticed. */
function lineOr(pause: number): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      stop()
      clearTimeout(timer)
      resolve()
    }
    const timer = setTimeout(end, pause)
    const stop = reaction(isOffline, (isGone) => isGone || end())
  })
}
