import { useRef, type MouseEvent, type PointerEvent } from 'react'

const LONG = 500
/** No finger rests quite still. */
const STILL = 8
/** So late the tap may come that a finger gives when it lets go. */
const LATE = 500

/** Runs when a finger rests; the mouse's other button and the menu key ask for the same. */
export function useLongPress(run: () => unknown) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hasRun = useRef(false)
  const isHeld = useRef(false)
  const start = useRef({ x: 0, y: 0 })
  const end = () => clearTimeout(timer.current)
  const letGo = () => {
    end()
    isHeld.current = false
  }
  const act = () => {
    end()
    hasRun.current = true
    if (isHeld.current) dropTapOfRelease()
    void run()
  }
  return {
    onPointerDown: ({ button, clientX: x, clientY: y }: PointerEvent) => {
      end()
      start.current = { x, y }
      hasRun.current = false
      isHeld.current = button === 0
      if (isHeld.current) timer.current = setTimeout(act, LONG)
    },
    onPointerMove: ({ clientX, clientY }: PointerEvent) => {
      const { x, y } = start.current
      if (Math.hypot(clientX - x, clientY - y) > STILL) end()
    },
    onPointerUp: letGo,
    onPointerLeave: letGo,
    onPointerCancel: letGo,
    onContextMenu: (event: MouseEvent) => {
      event.preventDefault()
      // Some phones tell of a resting finger before the timer does, some after it.
      const isFinger = (event.nativeEvent as globalThis.PointerEvent).pointerType === 'touch'
      if (!isFinger || !hasRun.current) act()
    },
  }
}

/**
 * A finger that lets go taps what lies under it by then, and that is often what its long press has
 * opened. The next touch is meant, and so is a key's click, which has no detail.
 */
function dropTapOfRelease(): void {
  const over = new AbortController()
  const options = { capture: true, signal: over.signal }
  const end = () => over.abort()
  const drop = (event: globalThis.MouseEvent) => {
    if (event.detail === 0) return
    event.stopPropagation()
    event.preventDefault()
  }
  addEventListener('click', drop, options)
  addEventListener('pointerdown', end, options)
  for (const release of ['pointerup', 'pointercancel'])
    addEventListener(release, () => setTimeout(end, LATE), options)
}
