import { when } from 'mobx'
import { find } from '@/core/registry'
import type { RouteArguments } from '@/core/routes'
import { Turns } from '@/core/Turns'
import type { RouteName } from '../routes'

type Show = <N extends RouteName & keyof RouteArguments>(
  name: N,
  argument: RouteArguments[N],
) => Promise<unknown>

/** Of two notifications that are tapped at once, the later one's page is to be seen. */
const turns = new Turns()

/**
 * Opens a page above all others; one of the same kind on top makes room, unless it shows the same. Ends
 * when the page is there.
 */
export const showPage: Show = (name, argument) =>
  turns.take(async () => {
    const pages = find('Navigator')
    const navigator = pages as Record<'open' | 'replace', Show>
    const isOnTop = () => pages.current === name
    if (!isOnTop()) await Promise.race([navigator.open(name, argument), when(isOnTop)])
    // Perhaps somebody has just opened it for something else.
    const isSame = JSON.stringify(pages.argumentOf(name)) === JSON.stringify(argument)
    if (isOnTop() && !isSame) await navigator.replace(name, argument)
  })
