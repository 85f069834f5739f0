import { inBackground } from '@/core/inBackground'
import { getNetworkType } from './networkType'

/** Measures one thing from here to `stop()`. */
export interface Trace {
  stop(): void
}

/** Starts the measurement of a request, marked with the line it travels on. */
export function startRequestTrace(name: string): Trace {
  const start = performance.now()
  const line = getNetworkType()
  const measure = async (end: number) => {
    const networkType = await line
    const mark = `${name} (${networkType === 'unknown' ? 'none' : networkType})`
    performance.measure(mark, { start, end })
  }
  return { stop: () => inBackground('requestTrace', measure(performance.now())) }
}
