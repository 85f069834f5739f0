import { useEffect, type RefObject } from 'react'
import { isCalm } from '@/platform/device/isCalm'

const movement = { duration: 250, easing: 'ease-out', composite: 'add' } as const

/**
 * Animates panels at the lower edge when one of them opens or closes, although the layout changes at
 * once.
 */
export function useSlide(stack: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = stack.current!
    let height = element.offsetHeight
    const observer = new ResizeObserver(() => {
      // Another page covers the map.
      if (element.offsetWidth === 0) return
      const by = element.offsetHeight - height
      height += by
      // A dragged panel is in place already.
      const isHeld = element.querySelector('[data-held]')
      if (by === 0 || isHeld || isCalm()) return
      element.animate({ translate: [`0 ${by}px`, '0 0'] }, movement)
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [stack])
}
