import { createContext, useContext, useEffect } from 'react'
import type { RouteArguments } from '@/core/routes'

/** What an open page knows about itself. */
export interface OpenPage {
  /** The route name under which it was opened. */
  name: string
  argument: unknown
  /** Asked before the back button takes the page away; false keeps it. */
  onBack?: () => boolean | Promise<boolean>
  hasGone: () => void
}

export const PageContext = createContext<OpenPage | undefined>(undefined)

/** The page in which a component stands, whatever lies above it by now. */
export function usePage(): OpenPage {
  const page = useContext(PageContext)
  if (!page) throw new Error('Only an open page can ask for itself.')
  return page
}

/** The argument with which the page of this name was opened. */
export function useArgument<N extends keyof RouteArguments>(name: N): RouteArguments[N] {
  const page = usePage()
  if (page.name !== name) throw new Error(`The page of ${page.name} reads what ${name} takes.`)
  return page.argument as RouteArguments[N]
}

export function useBackButton(onBack: () => boolean | Promise<boolean>): void {
  const page = usePage()
  useEffect(() => answerBack(page, onBack), [page, onBack])
}

function answerBack(page: OpenPage, onBack: OpenPage['onBack']): void {
  page.onBack = onBack
}
