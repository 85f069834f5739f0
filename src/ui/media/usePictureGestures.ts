import { useRef, useState, type PointerEvent } from 'react'

interface Options {
  /** The share of the screen's height after which letting go closes the picture. */
  closesAt: number
  onClose: () => void
}

interface Point {
  x: number
  y: number
}

const LARGEST_ZOOM = 4
const DOUBLE_TAP = 300
/** Pixels that a finger may move in a tap. */
const STILL = 10
const UNMOVED = { scale: 1, x: 0, y: 0 }

type Zoom = typeof UNMOVED

/** A picture before it is enlarged. */
interface Shown {
  width: number
  height: number
  largestZoom: number
}

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

/** Pinch or double-tap to zoom; drag to move a zoomed picture or to swipe it away. */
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

  const tap = ({ target, timeStamp }: PointerEvent) => {
    const isSecond = timeStamp - lastTap.current < DOUBLE_TAP
    lastTap.current = isSecond ? 0 : timeStamp
    if (!isSecond) return
    const shown = shownIn(target)
    // Makes a tall picture as wide as the screen.
    const growth = Math.max(2, innerWidth / shown.width)
    setZoom(zoom.scale > 1 ? UNMOVED : enlarge(UNMOVED, growth, start.current, shown))
  }

  const move = (event: PointerEvent) => {
    const before = fingers.current.get(event.pointerId)
    if (!before) return
    const now = { x: event.clientX, y: event.clientY }
    const other = [...fingers.current].find(([id]) => id !== event.pointerId)?.[1]
    fingers.current.set(event.pointerId, now)
    const shown = shownIn(event.target)
    if (other) {
      const growth = distance(now, other) / Math.max(1, distance(before, other))
      const middle = { x: (now.x + other.x) / 2, y: (now.y + other.y) / 2 }
      setZoom((present) => enlarge(present, growth, middle, shown))
    } else if (zoom.scale > 1) {
      setZoom(({ scale, x, y }) =>
        onScreen({ scale, x: x + now.x - before.x, y: y + now.y - before.y }, shown),
      )
    } else setDrag((dragged) => dragged + now.y - before.y)
  }

  const up = (event: PointerEvent) => {
    fingers.current.delete(event.pointerId)
    if (fingers.current.size > 0) return
    if (zoom.scale <= 1) setZoom(UNMOVED)
    // The gallery has taken over the gesture.
    if (event.type === 'pointercancel') return setDrag(0)
    const end = { x: event.clientX, y: event.clientY }
    if (distance(start.current, end) < STILL) tap(event)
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

/** The picture's size, which limits the zoom. Anything else fills the screen. */
function shownIn(target: EventTarget): Shown {
  if (!(target instanceof HTMLImageElement) || target.naturalWidth === 0)
    return { width: innerWidth, height: innerHeight, largestZoom: LARGEST_ZOOM }
  const { naturalWidth, naturalHeight, clientWidth, clientHeight } = target
  const scale = Math.min(clientWidth / naturalWidth, clientHeight / naturalHeight)
  return {
    width: scale * naturalWidth,
    height: scale * naturalHeight,
    largestZoom: Math.max(LARGEST_ZOOM, 1 / scale),
  }
}

/** Zooms around the fingers. */
function enlarge({ scale: before, x, y }: Zoom, growth: number, at: Point, shown: Shown): Zoom {
  const scale = Math.min(shown.largestZoom, Math.max(1, before * growth))
  const by = scale / before
  const right = at.x - innerWidth / 2
  const down = at.y - innerHeight / 2
  return onScreen({ scale, x: right - by * (right - x), y: down - by * (down - y) }, shown)
}

/** Keeps a zoomed picture on the screen. */
function onScreen({ scale, x, y }: Zoom, { width, height }: Shown): Zoom {
  const across = Math.max(0, scale * width - innerWidth) / 2
  const down = Math.max(0, scale * height - innerHeight) / 2
  return {
    scale,
    x: Math.max(-across, Math.min(x, across)),
    y: Math.max(-down, Math.min(y, down)),
  }
}
