import { useEffect, useEffectEvent, type RefObject } from 'react'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { usePage } from '../page/PageContext'
import type { TutorialTarget } from './showTutorial'

/** ms after which the page has finished sliding in. */
const AFTER_OPENING = 500

interface Tutorial {
  wasShown: boolean
  remember: () => Promise<void>
  /** In this order; elements that aren't on the page are skipped. */
  targets: (Omit<TutorialTarget, 'element'> & { at: RefObject<Element | null> })[]
}

/** Explains a page's controls when it is opened for the first time on this phone. */
export function useTutorial({ wasShown, remember, targets }: Tutorial): void {
  const page = usePage()
  const show = useEffectEvent(async (signal: AbortSignal) => {
    const { showTutorial } = await import('./showTutorial')
    // A quick user has opened the next page already, and will see this another time.
    if (signal.aborted || find('Navigator').page !== page) return
    inBackground('useTutorial', remember())
    const found = targets.flatMap(({ at, ...target }) =>
      at.current ? { ...target, element: at.current } : [],
    )
    signal.addEventListener('abort', showTutorial(found))
  })
  const begin = useEffectEvent(() => {
    if (wasShown) return undefined
    const stay = new AbortController()
    const timer = setTimeout(() => inBackground('useTutorial', show(stay.signal)), AFTER_OPENING)
    return () => {
      clearTimeout(timer)
      stay.abort()
    }
  })
  useEffect(() => begin(), [])
}
