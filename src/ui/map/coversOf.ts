import type { Area } from '@/platform/map/freeArea'

/**
 * Where something lies on a map: whatever takes taps above it. Counted is the place that it is going
 * to have, not where it is on its way there.
 */
export function coversOf(frame: HTMLElement): Area[] {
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
