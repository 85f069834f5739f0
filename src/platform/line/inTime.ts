import { wait } from '@/core/wait'
import { NoLine } from './NoLine'

/** So long somebody waits for a line that carries nothing. */
export const PATIENCE = 15_000

/** For whatever covers the screen until there is an answer: a line that hangs is as good as none. */
export function inTime<T>(answer: Promise<T>): Promise<T> {
  const end = wait(PATIENCE).then(() => {
    throw new NoLine()
  })
  return Promise.race([answer, end])
}
