import { createContext, useContext, useEffect } from 'react'

/** What an open page knows about itself. */
export interface OpenPage {
  argument: unknown
  /** Asked before the back button takes the page away; false keeps it. */
  onBack?: () => boolean | Promise<boolean>
  hasGone: () => void
}

export const PageContext = createContext<OpenPage | undefined>(undefined)

export function usePage(): OpenPage {
  const page = useContext(PageContext)
  if (!page) throw new Error('Only an open page can ask for itself.')
  return page
}

/** The argument with which the page was opened. */
export function useArgument<A>(): A {
  return usePage().argument as A
}

export function useBackButton(onBack: () => boolean | Promise<boolean>): void {
  const page = usePage()
  useEffect(() => answerBack(page, onBack), [page, onBack])
}

function answerBack(page: OpenPage, onBack: OpenPage['onBack']): void {
  page.onBack = onBack
}
