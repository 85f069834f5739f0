import type { ComponentProps, FunctionComponent } from 'react'
import { createPortal } from 'react-dom'
import { ionicElement } from './ionicElement'

/**
 * A single Ionic overlay. React draws its content where Ionic moves it on opening, so that both find it
 * there.
 */
export function ionicOverlay<Props extends object>(
  tag: 'ion-modal' | 'ion-popover',
  define: () => void,
): ReturnType<typeof ionicElement<Props>> {
  const Overlay = ionicElement<Props>(tag, define) as FunctionComponent<ComponentProps<'div'>>
  // A popover takes the size of its content; a modal sets that size.
  const host = tag === 'ion-modal' ? 'ion-delegate-host ion-page' : 'ion-delegate-host'
  return function IonicOverlay(props) {
    const { children, ...others } = props as ComponentProps<'div'>
    return createPortal(
      <Overlay {...others}>
        <div className={host}>{children}</div>
      </Overlay>,
      document.querySelector('ion-app') ?? document.body,
    )
  }
}
