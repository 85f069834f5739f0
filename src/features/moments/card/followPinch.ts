/** The scale and shift of a pinch, and where the element was before it. */
export interface Pinch {
  place: DOMRect
  scale: number
  x: number
  y: number
  isReturning?: boolean
}

const SMALLEST = 0.5
const LARGEST = 4
const RETURN = 200
const ENDS = ['touchend', 'touchcancel'] as const

/** Reports each move of a pinch on an element, and undefined once it is back in place. */
export function followPinch(
  element: HTMLElement,
  tell: (pinch: Pinch | undefined) => void,
): () => void {
  let start: { place: DOMRect; fingers: Fingers } | undefined
  let last: Pinch | undefined
  let returning: ReturnType<typeof setTimeout> | undefined

  const begin = ({ touches }: TouchEvent) => {
    if (touches.length !== 2) return
    clearTimeout(returning)
    start = { place: element.getBoundingClientRect(), fingers: readFingers(touches) }
    // Added only now: a permanent listener would slow down scrolling.
    element.addEventListener('touchmove', move, { passive: false })
  }
  const move = (event: TouchEvent) => {
    if (!start || event.touches.length < 2) return
    // Keeps the list from scrolling.
    if (event.cancelable) event.preventDefault()
    const { place, fingers } = start
    const now = readFingers(event.touches)
    const scale = Math.min(LARGEST, Math.max(SMALLEST, now.distance / fingers.distance))
    // The point between the fingers stays between them.
    const x = now.x - fingers.x + (1 - scale) * (fingers.x - place.x - place.width / 2)
    const y = now.y - fingers.y + (1 - scale) * (fingers.y - place.y - place.height / 2)
    tell((last = { place, scale, x, y }))
  }
  const end = ({ touches }: TouchEvent) => {
    if (!start || touches.length > 1) return
    start = undefined
    element.removeEventListener('touchmove', move)
    if (!last) return
    tell({ ...last, scale: 1, x: 0, y: 0, isReturning: true })
    last = undefined
    returning = setTimeout(() => tell(undefined), RETURN)
  }

  element.addEventListener('touchstart', begin, { passive: true })
  for (const kind of ENDS) element.addEventListener(kind, end)
  return () => {
    clearTimeout(returning)
    element.removeEventListener('touchstart', begin)
    element.removeEventListener('touchmove', move)
    for (const kind of ENDS) element.removeEventListener(kind, end)
  }
}

type Fingers = ReturnType<typeof readFingers>

/** The distance of two fingers, and the point between them. */
function readFingers([one, other]: TouchList) {
  const across = one!.clientX - other!.clientX
  const down = one!.clientY - other!.clientY
  return {
    distance: Math.max(1, Math.hypot(across, down)),
    x: (one!.clientX + other!.clientX) / 2,
    y: (one!.clientY + other!.clientY) / 2,
  }
}
