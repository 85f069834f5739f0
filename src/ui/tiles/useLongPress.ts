import { useRef, type MouseEvent, type PointerEvent } from 'react'

const LONG = 500
/** Pixels that a resting finger may move. */
const STILL = 8
/** ms after letting go in which the finger's own click can still arrive. */
const LATE = 500

/** Runs on a long press, a right click or the menu key. */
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
      // Some phones fire their context menu event before our timer, some after it.
      const isFinger = (event.nativeEvent as globalThis.PointerEvent).pointerType === 'touch'
      if (!isFinger || !hasRun.current) act()
    },
  }
}

/**
 * Drops the click of the release, which would hit what the long press has just opened. The next touch
 * counts again, and so do keyboard clicks, which have no detail.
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
