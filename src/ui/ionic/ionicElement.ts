import {
  createElement,
  type CSSProperties,
  type FunctionComponent,
  type ReactNode,
  type Ref,
} from 'react'

interface Common<Element> {
  children?: ReactNode
  className?: string
  style?: CSSProperties
  slot?: string
  'aria-label'?: string
  ref?: Ref<Element>
}

/**
 * A single Ionic element. Ionic's own React package would load everything that any page uses with the
 * first one.
 */
export function ionicElement<Props extends object, Element extends HTMLElement = HTMLElement>(
  tag: string,
  define: () => void,
): FunctionComponent<Props & Common<Element>> {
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
