import { Capacitor } from '@capacitor/core'
import type * as CloudServices from './cloudServices'

/** Reports to the cloud project in the background, on phones only. Failures are ignored. */
export function tellCloud(tell: (services: typeof CloudServices) => unknown): void {
  if (Capacitor.isNativePlatform()) void import('./cloudServices').then(tell).catch(() => {})
}
