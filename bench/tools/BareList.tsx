import { useVirtualizer } from '@tanstack/react-virtual'
import { useLayoutEffect, useRef, type ReactNode } from 'react'

interface Props {
  count: number
  height: number
  draw: (index: number) => ReactNode
}

/** A list that uses only the list library, and starts at its end. */
export function BareList({ count, height, draw }: Props) {
  const scroller = useRef<HTMLDivElement>(null)
  const list = useVirtualizer({
    count,
    getScrollElement: () => scroller.current,
    estimateSize: () => height,
    anchorTo: 'end',
    overscan: 4,
  })
  useLayoutEffect(() => list.scrollToEnd(), [list])
  const items = list.getVirtualItems()
  return (
    <div ref={scroller} role="log">
      <div style={{ height: list.getTotalSize() }}>
        <div style={{ transform: `translateY(${items[0]?.start ?? 0}px)` }}>
          {items.map(({ key, index }) => (
            <div key={key} data-index={index} ref={list.measureElement}>
              {draw(index)}
            </div>
          ))}
        </div>
      </div>
    </div>
  )
}
