import { useRef, useState, type MouseEvent, type PointerEvent } from 'react'
import { isRtl } from '@/ui/page/isRtl'

/** px from the side of the screen where swipes go back to the previous page. */
const EDGE = 40
const THRESHOLD = 5

/** Swiping a message in reading direction moves it aside and back, and starts a reply. */
export function useSwipeToReply(onReply: (() => void) | undefined) {
  const [isSwiped, setSwiped] = useState(false)
  const start = useRef<{ x: number; y: number; isDone: boolean }>(undefined)
  const handlers = {
    onPointerDown: ({ clientX: x, clientY: y, currentTarget }: PointerEvent) => {
      const fromEdge = isRtl(currentTarget) ? innerWidth - x : x
      start.current = fromEdge < EDGE ? undefined : { x, y, isDone: false }
    },
    onPointerMove: ({ clientX, clientY, buttons, currentTarget }: PointerEvent) => {
      const from = start.current
      if (!from || from.isDone || buttons === 0) return
      const across = (clientX - from.x) * (isRtl(currentTarget) ? -1 : 1)
      if (across <= THRESHOLD || across < 2 * Math.abs(clientY - from.y)) return
      from.isDone = true
      setSwiped(true)
      onReply?.()
    },
    /** The click at the end of a swipe isn't a tap. */
    onClickCapture: (event: MouseEvent) => {
      if (!start.current?.isDone) return
      start.current = undefined
      event.stopPropagation()
    },
    onAnimationEnd: () => setSwiped(false),
  }
  return { isSwiped, handlers: onReply ? handlers : {} }
}
