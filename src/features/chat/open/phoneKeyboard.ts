interface VirtualKeyboard extends EventTarget {
  overlaysContent: boolean
  readonly boundingRect: DOMRect
}

/**
 * Reports how many px of the page the phone's keyboard covers, until the returned function is called.
 * Meanwhile the system doesn't resize the page, so the page has to make room itself.
 */
export function followKeyboardHeight(tell: (height: number) => void): () => void {
  const { virtualKeyboard } = navigator as Navigator & { virtualKeyboard?: VirtualKeyboard }
  // Without this API, the system resizes the whole page.
  if (!virtualKeyboard) return () => {}
  const hear = () => tell(virtualKeyboard.boundingRect.height)
  virtualKeyboard.overlaysContent = true
  virtualKeyboard.addEventListener('geometrychange', hear)
  return () => {
    virtualKeyboard.overlaysContent = false
    virtualKeyboard.removeEventListener('geometrychange', hear)
    tell(0)
  }
}
