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

const LARGEST = 4
const DOUBLE_TAP = 300
/** A finger that moves less than this only taps. */
const STILL = 10
const UNMOVED = { scale: 1, x: 0, y: 0 }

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
    if (isSecond) setZoom(zoom.scale > 1 ? UNMOVED : { ...UNMOVED, scale: 2 })
  }

  const move = (event: PointerEvent) => {
    const before = fingers.current.get(event.pointerId)
    if (!before) return
    const now = { x: event.clientX, y: event.clientY }
    const other = [...fingers.current].find(([id]) => id !== event.pointerId)?.[1]
    fingers.current.set(event.pointerId, now)
    if (other) {
      const growth = distance(now, other) / Math.max(1, distance(before, other))
      setZoom(({ scale, ...place }) => ({
        ...place,
        scale: Math.min(LARGEST, Math.max(1, scale * growth)),
      }))
    } else if (zoom.scale > 1) {
      setZoom(({ scale, x, y }) => ({ scale, x: x + now.x - before.x, y: y + now.y - before.y }))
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
