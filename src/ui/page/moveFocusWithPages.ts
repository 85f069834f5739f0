/**
 * Focuses the title of a page that opens, so that screen readers say it, and puts the focus back when
 * the page above has closed.
 */
export function moveFocusWithPages(): void {
  const left = new WeakMap<Element, HTMLElement>()
  followPages('ionViewWillLeave', (page) => {
    const { activeElement } = document
    if (activeElement instanceof HTMLElement && page.contains(activeElement))
      left.set(page, activeElement)
  })
  followPages('ionViewDidEnter', (page) => {
    if (!isFree(page)) return
    const last = left.get(page)
    // Focusing a text field would open the keyboard.
    const isLast = last?.isConnected && !last.matches(':read-write')
    const next = isLast ? last : titleOf(page)
    next?.focus({ preventScroll: true })
  })
}

/** Ionic's events don't bubble, and dialogs send them too. */
function followPages(event: string, act: (page: Element) => void): void {
  const listen = ({ target }: Event) => {
    if (target instanceof Element && target.matches('ion-nav > *')) act(target)
  }
  document.addEventListener(event, listen, true)
}

/** A field that the page has focused itself keeps the focus, and so does a dialog above the page. */
function isFree(page: Element): boolean {
  const { activeElement, body } = document
  if (!activeElement || activeElement === body) return true
  return !page.contains(activeElement) && activeElement.closest('ion-nav') !== null
}

function titleOf(page: Element): HTMLElement | null {
  const title = page.querySelector('h1')
  const button = title?.querySelector('button')
  if (button) return button
  title?.setAttribute('tabindex', '-1')
  return title
}
