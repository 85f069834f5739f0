/**
 * For a ref: a finger that moves something in this element doesn't push the page away, which
 * otherwise follows every finger that comes from the edge.
 */
export function holdPage(element: HTMLDivElement): () => void {
  const keep = (event: Event) => event.stopPropagation()
  const kinds = ['touchstart', 'mousedown']
  for (const kind of kinds) element.addEventListener(kind, keep, { passive: true })
  return () => {
    for (const kind of kinds) element.removeEventListener(kind, keep)
  }
}
