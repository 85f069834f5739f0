import { wait } from '@/core/wait'
import { NoConnection } from './NoConnection'

/** ms without a response after which a connection counts as lost. */
export const PATIENCE = 15_000

/** Rejects with `NoConnection` after `PATIENCE`. For requests during which the screen is covered. */
export function inTime<T>(answer: Promise<T>): Promise<T> {
  const end = wait(PATIENCE).then(() => {
    throw new NoConnection()
  })
  return Promise.race([answer, end])
}
