/** A part of the map's own rectangle, in pixels from its upper left corner. */
export interface MapArea {
  left: number
  top: number
  right: number
  bottom: number
}

/** The largest part of a map that isn't covered. A cover that would leave nothing free is ignored. */
export function freeArea(map: MapArea, covers: readonly MapArea[]): MapArea {
  let free = map
  for (const cover of covers.toSorted((one, other) => sizeOf(other) - sizeOf(one))) {
    if (sizeOf(common(free, cover)) === 0) continue
    const [best] = [
      { ...free, left: cover.right },
      { ...free, top: cover.bottom },
      { ...free, right: cover.left },
      { ...free, bottom: cover.top },
    ].toSorted((one, other) => sizeOf(other) - sizeOf(one))
    if (sizeOf(best!) > 0) free = best!
  }
  return free
}

const sizeOf = ({ left, top, right, bottom }: MapArea) =>
  Math.max(0, right - left) * Math.max(0, bottom - top)

const common = (one: MapArea, other: MapArea): MapArea => ({
  left: Math.max(one.left, other.left),
  top: Math.max(one.top, other.top),
  right: Math.min(one.right, other.right),
  bottom: Math.min(one.bottom, other.bottom),
})
