import { createContext, useContext, useEffect } from 'react'
import type { RouteArguments } from '@/core/routes'

/** An open page, as its components see it. */
export interface OpenPage {
  /** The route name under which it was opened. */
  name: string
  argument: unknown
  /** Called before the back button closes the page; false keeps it open. */
  onBack?: () => boolean | Promise<boolean>
  onGone: () => void
}

export const PageContext = createContext<OpenPage | undefined>(undefined)

/** The page of the calling component, which may be covered. */
export function usePage(): OpenPage {
  const page = useContext(PageContext)
  if (!page) throw new Error('Only an open page can ask for itself.')
  return page
}

/** The argument that the page was opened with. */
export function useArgument<N extends keyof RouteArguments>(name: N): RouteArguments[N] {
  const page = usePage()
  if (page.name !== name) throw new Error(`The page of ${page.name} reads what ${name} takes.`)
  return page.argument as RouteArguments[N]
}

export function useBackButton(onBack: () => boolean | Promise<boolean>): void {
  const page = usePage()
  useEffect(() => {
    setOnBack(page, onBack)
    return () => setOnBack(page, undefined)
  }, [page, onBack])
}

function setOnBack(page: OpenPage, onBack: OpenPage['onBack']): void {
  page.onBack = onBack
}
