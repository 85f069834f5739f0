import { reaction } from 'mobx'
import { findIfPresent } from '@/core/registry'

/** Whether the app knows that it is offline. Observers are drawn again when that changes. */
export function isOffline(): boolean {
  return findIfPresent('Connectivity')?.isInternetAvailable === false
}

/** Runs each time the connection is back, until the returned function is called. */
export function whenBackOnline(run: () => unknown): () => void {
  return reaction(isOffline, (isGone) => isGone || void run())
}
