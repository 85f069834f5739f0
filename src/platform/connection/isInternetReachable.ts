import { hasPassed } from '@/core/dates/hasPassed'
import { environment } from '../environment'

const FRESH_FOR = 3000
const PATIENCE = 5000

let latest: { at: number; answer: Promise<boolean> } | undefined

/** Whether the internet can be reached now. Callers within three seconds share one request. */
export function isInternetReachable(): Promise<boolean> {
  if (!latest || hasPassed(FRESH_FOR, latest.at)) latest = { at: Date.now(), answer: ask() }
  return latest.answer
}

/** Call it when the network has changed: the last result may be wrong now. */
export function forgetReachability(): void {
  latest = undefined
}

async function ask(): Promise<boolean> {
  try {
    const signal = AbortSignal.timeout(PATIENCE)
    // Any response will do, also one that this page may not read.
    await fetch(environment('REACHABILITY_URL'), { mode: 'no-cors', cache: 'no-store', signal })
    return true
  } catch {
    return false
  }
}
