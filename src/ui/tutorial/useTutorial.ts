import { useEffect, useEffectEvent, type RefObject } from 'react'
import { inBackground } from '@/core/inBackground'
import type { TutorialTarget } from './showTutorial'

/** The page has to come to rest before anything on it can be pointed at. */
const AFTER_OPENING = 500

interface Tutorial {
  wasShown: boolean
  remember: () => Promise<void>
  /** In their order; what isn't on the page then is left out. */
  targets: (Omit<TutorialTarget, 'element'> & { at: RefObject<Element | null> })[]
}

/** Points at what a page offers when it is opened for the first time on this phone. */
export function useTutorial({ wasShown, remember, targets }: Tutorial): void {
  const show = useEffectEvent(async (hasGone: AbortSignal) => {
    const { showTutorial } = await import('./showTutorial')
    if (hasGone.aborted) return
    const found = targets.flatMap(({ at, ...target }) =>
      at.current ? { ...target, element: at.current } : [],
    )
    hasGone.addEventListener('abort', showTutorial(found))
  })
  const begin = useEffectEvent(() => {
    if (wasShown) return undefined
    inBackground('useTutorial', remember())
    const page = new AbortController()
    const timer = setTimeout(() => inBackground('useTutorial', show(page.signal)), AFTER_OPENING)
    return () => {
      clearTimeout(timer)
      page.abort()
    }
  })
  useEffect(() => begin(), [])
}
