import { useRef, type MouseEvent, type PointerEvent } from 'react'

const LONG = 500
/** No finger rests quite still. */
const STILL = 8

/** Runs when a finger rests; the mouse's other button and the menu key ask for the same. */
export function useLongPress(run: () => unknown) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hasRun = useRef(false)
  const start = useRef({ x: 0, y: 0 })
  const end = () => clearTimeout(timer.current)
  const act = () => {
    end()
    hasRun.current = true
    void run()
  }
  return {
    onPointerDown: ({ button, clientX: x, clientY: y }: PointerEvent) => {
      end()
      start.current = { x, y }
      hasRun.current = false
      if (button === 0) timer.current = setTimeout(act, LONG)
    },
    onPointerMove: ({ clientX, clientY }: PointerEvent) => {
      const { x, y } = start.current
      if (Math.hypot(clientX - x, clientY - y) > STILL) end()
    },
    onPointerUp: end,
    onPointerLeave: end,
    onPointerCancel: end,
    onContextMenu: (event: MouseEvent) => {
      event.preventDefault()
      // Some phones tell of a resting finger before the timer does, some after it.
      const isFinger = (event.nativeEvent as globalThis.PointerEvent).pointerType === 'touch'
      if (!isFinger || !hasRun.current) act()
    },
    onClickCapture: (event: MouseEvent) => {
      // The finger that lets go afterwards taps nothing; a key's click has no detail.
      if (hasRun.current && event.detail > 0) event.stopPropagation()
    },
  }
}
