import { useVirtualizer } from '@tanstack/react-virtual'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { Rows } from './Rows'

interface Props<T> {
  of: readonly T[]
  /** Of a usual row. */
  rowHeight: number
  /** What the entries were searched for: another search begins at the top. */
  search?: string
  /** Draws one entry. */
  children: (item: T) => ReactNode
}

/**
 * Thousands of entries, of which only those in sight are drawn. Scrolls with the `IonContent` around
 * it, in which not much may stand above it.
 */
export function LongList<T>({ of, rowHeight, search, children }: Props<T>) {
  const list = useRef<HTMLDivElement>(null)
  const [scroller, setScroller] = useState<HTMLElement | null>(null)
  useEffect(() => {
    void list.current?.closest('ion-content')?.getScrollElement().then(setScroller)
  }, [])
  const virtualizer = useVirtualizer({
    count: of.length,
    getScrollElement: () => scroller,
    estimateSize: () => rowHeight,
    // A good guess draws the first rows at once, before anything is measured.
    initialRect: { width: innerWidth, height: innerHeight },
    overscan: 6,
  })
  useEffect(() => {
    // Scrolling has its price for each letter, also where it leads nowhere.
    if (virtualizer.scrollOffset) virtualizer.scrollToOffset(0)
  }, [virtualizer, search])
  const rows = virtualizer.getVirtualItems()
  return (
    <div ref={list} style={{ height: virtualizer.getTotalSize() }}>
      <div style={{ transform: `translateY(${rows[0]?.start ?? 0}px)` }}>
        {rows.map(({ key, index }) => (
          <div key={key} data-index={index} ref={virtualizer.measureElement}>
            <Rows of={[of[index]!]} keyOf={() => index}>
              {children}
            </Rows>
          </div>
        ))}
      </div>
    </div>
  )
}
