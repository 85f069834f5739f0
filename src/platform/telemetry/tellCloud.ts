import { Capacitor } from '@capacitor/core'
import type * as CloudServices from './cloudServices'

/** Tells the cloud project, on phones only. Nobody waits for it, and its failures are nobody's concern. */
export function tellCloud(tell: (services: typeof CloudServices) => unknown): void {
  if (Capacitor.isNativePlatform()) void import('./cloudServices').then(tell).catch(() => {})
}
