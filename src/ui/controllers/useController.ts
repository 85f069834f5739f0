import { useEffect, useState } from 'react'
import { lend, type Registered } from '@/core/registry'

interface PageController {
  onInit(): void
  onReady(): void
  onClose(): void
}

/**
 * Creates a page's controller, and closes it with the page. With a name, the pages above can look it
 * up. Don't draw the page in a transition, and load it with `lazily`, not with React's `lazy`: React may
 * begin such a drawing again, and nobody would close the first controller.
 */
export function useController<C extends PageController>(
  make: () => C,
  name?: { [N in keyof Registered]: C extends Registered[N] ? N : never }[keyof Registered],
): C {
  const [{ controller, takeBack }] = useState(() => {
    const made = make()
    const lent = name && lend(name, made as unknown as Registered[typeof name])
    made.onInit()
    return { controller: made, takeBack: lent }
  })
  useEffect(() => {
    controller.onReady()
    return () => {
      takeBack?.()
      controller.onClose()
    }
  }, [controller, takeBack])
  return controller
}
