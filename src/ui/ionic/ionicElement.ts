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
 * One of Ionic's elements by itself. Its React package is a single module, which the first page
 * loads; what only later pages use would come with it.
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

/** React listens to the name after "on" as it stands, and Ionic's events begin small. */
function withEventNames(props: object): object {
  return Object.fromEntries(
    Object.entries(props).map(([name, value]) => [name.replace(/^onIon/, 'onion'), value]),
  )
}
