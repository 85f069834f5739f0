import { reaction } from 'mobx'
import { useEffect } from 'react'
import { isOffline } from '@/platform/line/isOffline'

/** Runs what has failed once more when the line is back, as long as somebody looks at the failure. */
export function useTryAgain(run: (() => unknown) | false): void {
  useEffect(() => (run ? reaction(isOffline, (isGone) => isGone || void run()) : undefined))
}
