import { find } from '@/core/registry'
import type { RouteArguments } from '@/core/routes'
import type { RouteName } from '../routes'

type Show = <N extends RouteName & keyof RouteArguments>(
  name: N,
  argument: RouteArguments[N],
) => Promise<unknown>

/** Opens a page above all others; one of the same kind on top makes room, unless it shows the same. */
export const showPage: Show = async (name, argument) => {
  const isOnTop = find('Navigator').current === name
  const shown = find('Navigator').argumentOf(name)
  if (isOnTop && JSON.stringify(shown) === JSON.stringify(argument)) return
  const navigator = find('Navigator') as Record<'open' | 'replace', Show>
  await navigator[isOnTop ? 'replace' : 'open'](name, argument)
}
