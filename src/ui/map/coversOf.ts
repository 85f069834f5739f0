import type { MapArea } from '@/platform/map/freeArea'

/**
 * The areas of a map that are covered by something tappable. Counts the final position of what is still
 * sliding in.
 */
export function coversOf(frame: HTMLElement): MapArea[] {
  const layers = [...frame.children].slice(1)
  return layers.flatMap(solidParts).map((part) => {
    const { left, top } = placeIn(frame, part)
    return { left, top, right: left + part.offsetWidth, bottom: top + part.offsetHeight }
  })
}

function solidParts(layer: Element): HTMLElement[] {
  return [...layer.children]
    .filter((part) => part instanceof HTMLElement)
    .flatMap((part) =>
      getComputedStyle(part).pointerEvents === 'none' ? solidParts(part) : [part],
    )
}

function placeIn(frame: HTMLElement, part: HTMLElement): { left: number; top: number } {
  let [left, top] = [0, 0]
  for (
    let at: Element | null = part;
    at instanceof HTMLElement && at !== frame;
    at = at.offsetParent
  ) {
    left += at.offsetLeft
    top += at.offsetTop
  }
  return { left, top }
}
