interface VirtualKeyboard extends EventTarget {
  overlaysContent: boolean
  readonly boundingRect: DOMRect
}

/**
 * Tells how much of the page the phone's keyboard covers, until the returned function is called; then
 * it covers nothing. In the meantime the page keeps its size, so that nothing in it moves but what
 * makes room.
 */
export function followKeyboardHeight(tell: (height: number) => void): () => void {
  const { virtualKeyboard } = navigator as Navigator & { virtualKeyboard?: VirtualKeyboard }
  // Without it the system makes the whole page smaller.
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
