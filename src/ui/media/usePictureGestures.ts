import { useRef, useState, type PointerEvent } from 'react'

interface Options {
  /** The part of the screen's height after which letting go closes. */
  closesAt: number
  onClose: () => void
}

interface Point {
  x: number
  y: number
}

export const LARGEST_ZOOM = 4
const DOUBLE_TAP = 300
/** A finger that moves less than this only taps. */
const STILL = 10
const UNMOVED = { scale: 1, x: 0, y: 0 }

type Zoom = typeof UNMOVED

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

/** Two fingers or a double tap zoom, one finger moves what is zoomed or pushes the picture away. */
export function usePictureGestures({ closesAt, onClose }: Options) {
  const [zoom, setZoom] = useState(UNMOVED)
  const [drag, setDrag] = useState(0)
  const fingers = useRef(new Map<number, Point>())
  const start = useRef<Point>({ x: 0, y: 0 })
  const lastTap = useRef(0)

  const down = (event: PointerEvent) => {
    fingers.current.set(event.pointerId, { x: event.clientX, y: event.clientY })
    start.current = { x: event.clientX, y: event.clientY }
    if (fingers.current.size > 1) setDrag(0)
  }

  const tap = (time: number) => {
    const isSecond = time - lastTap.current < DOUBLE_TAP
    lastTap.current = isSecond ? 0 : time
    if (isSecond) setZoom(zoom.scale > 1 ? UNMOVED : enlarge(UNMOVED, 2, start.current))
  }

  const move = (event: PointerEvent) => {
    const before = fingers.current.get(event.pointerId)
    if (!before) return
    const now = { x: event.clientX, y: event.clientY }
    const other = [...fingers.current].find(([id]) => id !== event.pointerId)?.[1]
    fingers.current.set(event.pointerId, now)
    if (other) {
      const growth = distance(now, other) / Math.max(1, distance(before, other))
      const middle = { x: (now.x + other.x) / 2, y: (now.y + other.y) / 2 }
      setZoom((present) => enlarge(present, growth, middle))
    } else if (zoom.scale > 1) {
      setZoom(({ scale, x, y }) =>
        onScreen({ scale, x: x + now.x - before.x, y: y + now.y - before.y }),
      )
    } else setDrag((dragged) => dragged + now.y - before.y)
  }

  const up = (event: PointerEvent) => {
    fingers.current.delete(event.pointerId)
    if (fingers.current.size > 0) return
    if (zoom.scale <= 1) setZoom(UNMOVED)
    // The row of pictures took the finger over.
    if (event.type === 'pointercancel') return setDrag(0)
    const end = { x: event.clientX, y: event.clientY }
    if (distance(start.current, end) < STILL) tap(event.timeStamp)
    if (Math.abs(drag) > closesAt * window.innerHeight) onClose()
    else setDrag(0)
  }

  const handlers = {
    onPointerDown: down,
    onPointerMove: move,
    onPointerUp: up,
    onPointerCancel: up,
  }
  return { zoom, drag, handlers }
}

/** What is under the fingers stays there. */
function enlarge({ scale: before, x, y }: Zoom, growth: number, at: Point): Zoom {
  const scale = Math.min(LARGEST_ZOOM, Math.max(1, before * growth))
  const by = scale / before
  const right = at.x - innerWidth / 2
  const down = at.y - innerHeight / 2
  return onScreen({ scale, x: right - by * (right - x), y: down - by * (down - y) })
}

/** Nobody pushes an enlarged picture out of sight. */
function onScreen({ scale, x, y }: Zoom): Zoom {
  const room = (side: number) => ((scale - 1) * side) / 2
  const [across, down] = [room(innerWidth), room(innerHeight)]
  return {
    scale,
    x: Math.max(-across, Math.min(x, across)),
    y: Math.max(-down, Math.min(y, down)),
  }
}
