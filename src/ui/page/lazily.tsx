import { useEffect, useState, type ComponentType, type ReactNode } from 'react'
import { inBackground } from '@/core/inBackground'

/**
 * A component whose code is loaded when it is first drawn. Use it instead of React's `lazy`, which may
 * begin the first drawing again and so create a second controller that nobody closes.
 */
export function lazily<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  meanwhile: ReactNode = null,
): ComponentType<Props> {
  let loaded: ComponentType<Props> | undefined
  return function Lazily(props) {
    const [Component, setComponent] = useState(() => loaded)
    useEffect(() => {
      const take = async () => {
        loaded = await load()
        setComponent(() => loaded)
      }
      if (!loaded) inBackground('lazily', take())
    }, [])
    return Component ? <Component {...props} /> : meanwhile
  }
}
