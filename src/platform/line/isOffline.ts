import { findIfPresent } from '@/core/registry'

/** Whether the app knows that there is no internet. Who draws by it is drawn anew when that ends. */
export function isOffline(): boolean {
  return findIfPresent('Connectivity')?.isInternetAvailable === false
}
