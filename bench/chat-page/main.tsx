import { useVirtualizer } from '@tanstack/react-virtual'
import { useLayoutEffect, useRef } from 'react'
import { createRoot } from 'react-dom/client'

/** The list library with 10,000 lines of text and nothing else. */
function BareList() {
  const scroller = useRef<HTMLDivElement>(null)
  const list = useVirtualizer({
    count: 10_000,
    getScrollElement: () => scroller.current,
    estimateSize: () => 50,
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
            <div key={key} data-index={index} ref={list.measureElement} style={{ padding: 16 }}>
              Message {index}
            </div>
          ))}
        </div>
      </div>
    </div>
  )
}

createRoot(document.querySelector('#root')!).render(<BareList />)
