import { wait } from '@/core/wait'
import { NoLine } from './NoLine'

/** ms without a response after which a connection counts as lost. */
export const PATIENCE = 15_000

/** For work that covers the screen until there is a response. */
export function inTime<T>(answer: Promise<T>): Promise<T> {
  const end = wait(PATIENCE).then(() => {
    throw new NoLine()
  })
  return Promise.race([answer, end])
}
