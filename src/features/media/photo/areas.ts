/** A rectangle on the screen, in px. */
export interface Area {
  x: number
  y: number
  width: number
  height: number
}

type Size = Pick<Area, 'width' | 'height'>

/** The factor that makes an area of this size fit exactly into another. */
export function fitting(size: Size, into: Size): number {
  return Math.min(into.width / size.width, into.height / size.height)
}

/** An area of this size, scaled by `by`, with the given middle. */
export function around(middle: { x: number; y: number }, size: Size, by = 1): Area {
  const width = size.width * by
  const height = size.height * by
  return { x: middle.x - width / 2, y: middle.y - height / 2, width, height }
}

export function middleOf({ x, y, width, height }: Area) {
  return { x: x + width / 2, y: y + height / 2 }
}

export function overlap(one: Area, other: Area): Area {
  const x = Math.max(one.x, other.x)
  const y = Math.max(one.y, other.y)
  const width = Math.min(one.x + one.width, other.x + other.width) - x
  const height = Math.min(one.y + one.height, other.y + other.height) - y
  return { x, y, width, height }
}

/** Moves an area into a larger one, no further than necessary. */
export function moveInto(area: Area, larger: Area): Area {
  const x = between(larger.x, area.x, larger.x + larger.width - area.width)
  const y = between(larger.y, area.y, larger.y + larger.height - area.height)
  return { ...area, x, y }
}

/** Enlarges and moves the photo, no more than necessary, until it fills the frame. */
export function fillFrame(photo: Area, frame: Area): Area {
  const least = Math.max(1, frame.width / photo.width, frame.height / photo.height)
  const grown = around(middleOf(photo), photo, least)
  const x = between(frame.x + frame.width - grown.width, grown.x, frame.x)
  const y = between(frame.y + frame.height - grown.height, grown.y, frame.y)
  return { ...grown, x, y }
}

/**
 * Stops a frame that the user resizes at the edges of `limits`. The opposite sides stay where they are.
 * With a fixed shape, width and height shrink together.
 */
export function pullFrame(next: Area, before: Area, limits: Area, isFixed: boolean): Area {
  const across = pullSide(next.x, next.width, before.x, before.width, limits.x, limits.width)
  const down = pullSide(next.y, next.height, before.y, before.height, limits.y, limits.height)
  const least = Math.min(across.part, down.part)
  const part = isFixed ? { across: least, down: least } : { across: across.part, down: down.part }
  return {
    x: across.still + (next.x - across.still) * part.across,
    y: down.still + (next.y - down.still) * part.down,
    width: next.width * part.across,
    height: next.height * part.down,
  }
}

/**
 * Handles one direction: returns the point that stays where it is, and the share of the new length that
 * fits.
 */
function pullSide(
  start: number,
  length: number,
  startBefore: number,
  lengthBefore: number,
  limit: number,
  room: number,
) {
  const end = start + length
  const isStill = (one: number, other: number) => Math.abs(one - other) < 0.01
  let still = start + length / 2
  if (isStill(start, startBefore)) still = start
  else if (isStill(end, startBefore + lengthBefore)) still = end
  const before = start < limit ? (still - limit) / (still - start) : 1
  const after = end > limit + room ? (limit + room - still) / (end - still) : 1
  return { still, part: Math.max(0, Math.min(before, after)) }
}

/** The lower bound wins if it is above the upper one. */
function between(lowest: number, value: number, highest: number): number {
  return Math.max(lowest, Math.min(value, highest))
}
