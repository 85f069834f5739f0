import { useEffect, type RefObject } from 'react'
import { isCalm } from '@/platform/device/isCalm'

const movement = { duration: 250, easing: 'ease-out', composite: 'add' } as const

/**
 * Lets what stands on the lower edge slide when something opens or closes there, though each part
 * has its final place at once.
 */
export function useSlide(stack: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = stack.current!
    let height = element.offsetHeight
    const observer = new ResizeObserver(() => {
      const by = element.offsetHeight - height
      height += by
      // What a finger drags is there already.
      const isHeld = element.querySelector('[data-held]')
      if (by === 0 || isHeld || isCalm()) return
      element.animate({ translate: [`0 ${by}px`, '0 0'] }, movement)
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [stack])
}
