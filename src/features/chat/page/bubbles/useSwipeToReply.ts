import { useRef, type MouseEvent, type PointerEvent } from 'react'

/** Here the finger means the page, which it takes back. */
const EDGE = 40
const THRESHOLD = 5
const MOVEMENT = { duration: 300, easing: 'ease-out' }

/** A message that is pushed towards where the lines go comes back and is answered. */
export function useSwipeToReply(onReply: (() => void) | undefined) {
  const moved = useRef<HTMLDivElement>(null)
  const icon = useRef<HTMLIonIconElement>(null)
  const start = useRef<{ x: number; y: number; isDone: boolean }>(undefined)

  const reply = (direction: number) => {
    const away = `translateX(${direction * 30}%)`
    moved.current?.animate({ transform: ['none', away, 'none'] }, MOVEMENT)
    icon.current?.animate({ opacity: [0, 1, 0] }, MOVEMENT)
    onReply?.()
  }
  const handlers = {
    onPointerDown: ({ clientX: x, clientY: y, currentTarget }: PointerEvent) => {
      const isRtl = getComputedStyle(currentTarget).direction === 'rtl'
      const fromEdge = isRtl ? innerWidth - x : x
      start.current = fromEdge < EDGE ? undefined : { x, y, isDone: false }
    },
    onPointerMove: ({ clientX, clientY, buttons, currentTarget }: PointerEvent) => {
      const from = start.current
      if (!from || from.isDone || buttons === 0) return
      const direction = getComputedStyle(currentTarget).direction === 'rtl' ? -1 : 1
      const across = (clientX - from.x) * direction
      if (across <= THRESHOLD || across < 2 * Math.abs(clientY - from.y)) return
      from.isDone = true
      reply(direction)
    },
    /** The end of a swipe is no tap. */
    onClickCapture: (event: MouseEvent) => {
      if (!start.current?.isDone) return
      start.current = undefined
      event.stopPropagation()
    },
  }
  return { moved, icon, handlers: onReply ? handlers : {} }
}
