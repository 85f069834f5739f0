import { useEffect } from 'react'
import { whenBackOnline } from '@/platform/connection/isOffline'

/** Retries when the connection is back, while the component is mounted. */
export function useTryAgain(run: (() => unknown) | false): void {
  useEffect(() => (run ? whenBackOnline(run) : undefined))
}
