import { useEffect, useEffectEvent, type RefObject } from 'react'
import { inBackground } from '@/core/inBackground'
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
