/** Use as a `ref`: dragging inside the element doesn't start the swipe that goes back. */
export function holdPage(element: HTMLDivElement): () => void {
  const keep = (event: Event) => event.stopPropagation()
  const kinds = ['touchstart', 'mousedown']
  for (const kind of kinds) element.addEventListener(kind, keep, { passive: true })
  return () => {
    for (const kind of kinds) element.removeEventListener(kind, keep)
  }
}
