import type { FrameworkDelegate, JSX } from '@ionic/core/components'
import { defineCustomElement } from '@ionic/core/components/ion-nav.js'
import { useState, type ReactNode, type ReactPortal, type Ref } from 'react'
import { createPortal, flushSync } from 'react-dom'
import { ionicElement } from './ionicElement'

type Props = JSX.IonNav & { delegate: FrameworkDelegate }
const Nav = ionicElement<Props>('ion-nav', defineCustomElement)

/**
 * Ionic's page stack. The one in its React package draws a new page whenever React has time; this one
 * draws it at once, so that the first frame after a tap shows it.
 */
export function IonNav({ ref }: { ref: Ref<HTMLElement> }) {
  const [pages, setPages] = useState<ReadonlyMap<HTMLElement, ReactPortal>>(new Map())
  const [delegate] = useState<FrameworkDelegate>(() => ({
    attachViewToDom: (container, draw: (props: unknown) => ReactNode, props, classes = []) => {
      const page = document.createElement('div')
      page.classList.add(...classes)
      // Ionic sets this a moment later anyway, which would then restyle every element of the page.
      page.style.pointerEvents = 'none'
      container.append(page)
      const portal = createPortal(draw(props), page, `page ${++count}`)
      flushSync(() => setPages((open) => new Map(open).set(page, portal)))
      return Promise.resolve(page)
    },
    removeViewFromDom: (_, page: HTMLElement) => {
      setPages((open) => new Map([...open].filter(([one]) => one !== page)))
      page.remove()
      return Promise.resolve()
    },
  }))
  return (
    <Nav ref={ref} delegate={delegate}>
      {[...pages.values()]}
    </Nav>
  )
}

let count = 0
