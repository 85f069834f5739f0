import { when } from 'mobx'
import { find } from '@/core/registry'
import type { RouteArguments } from '@/core/routes'
import { Queue } from '@/core/Queue'
import type { RouteName } from '../routes'

type Show = <N extends RouteName & keyof RouteArguments>(
  name: N,
  argument: RouteArguments[N],
) => Promise<unknown>

/** If two notifications are tapped quickly, the later one's page ends on top. */
const turns = new Queue()

/**
 * Opens a page on top. One with the same name but another argument is replaced. Resolves when the page
 * is on screen.
 */
export const showPage: Show = (name, argument) =>
  turns.add(async () => {
    const pages = find('Navigator')
    const navigator = pages as Record<'open' | 'replace', Show>
    const isOnTop = () => pages.current === name
    if (!isOnTop()) await Promise.race([navigator.open(name, argument), when(isOnTop)])
    // The page may have opened with another argument meanwhile.
    const isSame = JSON.stringify(pages.argumentOf(name)) === JSON.stringify(argument)
    if (isOnTop() && !isSame) await navigator.replace(name, argument)
  })
