import {
  createElement,
  type CSSProperties,
  type FunctionComponent,
  type ReactNode,
  type Ref,
} from 'react'

interface Common {
  children?: ReactNode
  className?: string
  style?: CSSProperties
  slot?: string
  'aria-label'?: string
  ref?: Ref<HTMLElement>
}

/**
 * A single Ionic element. Ionic's React package is one module that loads with the first page, and would
 * bring along what only later pages use.
 */
export function ionicElement<Props extends object>(
  tag: string,
  define: () => void,
): FunctionComponent<Props & Common> {
  return function IonicElement(props) {
    define()
    return createElement(tag, withEventNames(props))
  }
}

/** React uses the exact name after "on", and Ionic's event names start in lower case. */
function withEventNames(props: object): object {
  return Object.fromEntries(
    Object.entries(props).map(([name, value]) => [name.replace(/^onIon/, 'onion'), value]),
  )
}
