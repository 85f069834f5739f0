import { Capacitor } from '@capacitor/core'
import { inBackground } from '@/core/inBackground'
import { getNetworkType } from './networkType'

/** A running measurement. */
export interface Trace {
  stop(): void
}

/** Starts to measure a request, and adds the type of network. */
export function startRequestTrace(name: string): Trace {
  const networkType = getNetworkType().then((type) => (type === 'unknown' ? 'none' : type))
  const begin = Capacitor.isNativePlatform() ? traceInCloud : traceInBrowser
  return begin(name, networkType)
}

function traceInCloud(name: string, networkType: Promise<string>): Trace {
  const starting = import('./cloudServices').then((cloud) => cloud.startTrace(name, networkType))
  // The service may refuse the trace, which mustn't affect the request.
  const stop = () => void starting.then((end) => end()).catch(() => {})
  starting.catch(() => {})
  return { stop }
}

function traceInBrowser(name: string, networkType: Promise<string>): Trace {
  const start = performance.now()
  const measure = async (end: number) =>
    performance.measure(`${name} (${await networkType})`, { start, end })
  return { stop: () => inBackground('requestTrace', measure(performance.now())) }
}
