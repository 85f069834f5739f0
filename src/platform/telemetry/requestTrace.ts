import { getNetworkType } from './networkType'

/** Measures one thing from here to `stop()`. */
export interface Trace {
  stop(): void
}

/** Starts the measurement of a request, marked with the line it travels on. */
export async function startRequestTrace(name: string): Promise<Trace> {
  const networkType = await getNetworkType()
  const mark = `${name} (${networkType === 'unknown' ? 'none' : networkType})`
  const start = performance.now()
  return { stop: () => void performance.measure(mark, { start }) }
}
