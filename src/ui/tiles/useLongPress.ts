import { useRef, type MouseEvent, type PointerEvent } from 'react'

const LONG = 500

/** Runs when a finger rests; the mouse's other button and the menu key ask for the same. */
export function useLongPress(run: () => unknown) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hasRun = useRef(false)
  const end = () => clearTimeout(timer.current)
  const act = () => {
    end()
    hasRun.current = true
    void run()
  }
  return {
    onPointerDown: ({ button }: PointerEvent) => {
      end()
      hasRun.current = false
      if (button === 0) timer.current = setTimeout(act, LONG)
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
