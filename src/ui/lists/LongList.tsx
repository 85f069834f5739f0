import { measureElement, observeElementRect, useVirtualizer } from '@tanstack/react-virtual'
import { useCallback, useEffect, useRef, useState, type Key, type ReactNode } from 'react'
import { Rows } from './Rows'

interface Props<T> {
  of: readonly T[]
  /**
   * What tells one entry from the others. With it, the entry that is read stays where it is when others
   * come on top; who stands at the top sees them.
   */
  keyOf?: (item: T) => Key
  /** Of a usual row. */
  rowHeight: number
  /** So many pixels are drawn beyond what is in sight. */
  beyond?: number
  /** What the entries were searched for: another search begins at the top. */
  search?: string
  /** Draws one entry. */
  children: (item: T) => ReactNode
}

/**
 * Thousands of entries, of which only those in sight are drawn. Scrolls with the `IonContent` around
 * it.
 */
export function LongList<T>(props: Props<T>) {
  const { of, keyOf, rowHeight, beyond = 6 * rowHeight, search, children } = props
  const list = useRef<HTMLDivElement>(null)
  const [scroller, setScroller] = useState<HTMLElement | null>(null)
  const [top, setTop] = useState(0)
  useEffect(() => {
    void list.current?.closest('ion-content')?.getScrollElement().then(setScroller)
  }, [])
  useEffect(() => (scroller ? followTop(list.current!, scroller, setTop) : undefined), [scroller])
  const getItemKey = useCallback(
    (index: number) => (keyOf ? keyOf(of[index]!) : index),
    [of, keyOf],
  )
  const isRead = keyOf !== undefined && (scroller?.scrollTop ?? 0) > 0
  const virtualizer = useVirtualizer({
    count: of.length,
    getScrollElement: () => scroller,
    getItemKey,
    estimateSize: () => rowHeight,
    measureElement: measureSeen,
    observeElementRect: observeSeen,
    anchorTo: isRead ? 'end' : 'start',
    scrollMargin: top,
    // A good guess draws the first rows at once, before anything is measured.
    initialRect: { width: innerWidth, height: innerHeight },
    overscan: Math.ceil(beyond / rowHeight),
  })
  useEffect(() => {
    // Scrolling has its price for each letter, also where it leads nowhere.
    if (virtualizer.scrollOffset) virtualizer.scrollToOffset(0)
  }, [virtualizer, search])
  const rows = virtualizer.getVirtualItems()
  return (
    <div ref={list} style={{ height: virtualizer.getTotalSize() }}>
      <div style={{ transform: `translateY(${(rows[0]?.start ?? top) - top}px)` }}>
        {rows.map(({ key, index }) => (
          <div key={key} data-index={index} ref={virtualizer.measureElement}>
            <Rows of={[of[index]!]} keyOf={() => getItemKey(index)}>
              {children}
            </Rows>
          </div>
        ))}
      </div>
    </div>
  )
}

/** Tells where in its page a list begins, which changes with what stands above it. */
function followTop(list: HTMLElement, scroller: HTMLElement, tell: (top: number) => void) {
  const observer = new ResizeObserver(() => {
    if (scroller.clientHeight === 0) return
    const { top } = list.getBoundingClientRect()
    tell(Math.round(top - scroller.getBoundingClientRect().top + scroller.scrollTop))
  })
  for (const element of [scroller, ...list.parentElement!.children]) observer.observe(element)
  return () => observer.disconnect()
}

type Measure = typeof measureElement<HTMLElement>

/** Below another page nothing has a height, and everything keeps the one that it had. */
const measureSeen: Measure = (row, entry, list) => {
  if (list.scrollElement?.clientHeight) return measureElement(row, entry, list)
  return list.measurementsCache[list.indexFromElement(row)]?.size ?? 0
}

const observeSeen: typeof observeElementRect<HTMLElement> = (list, tell) =>
  observeElementRect(list, (room) => room.height > 0 && tell(room))
