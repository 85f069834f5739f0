import { findIfPresent } from '@/core/registry'

/** Whether the app knows that it is offline. Observers are drawn again when that changes. */
export function isOffline(): boolean {
  return findIfPresent('Connectivity')?.isInternetAvailable === false
}
