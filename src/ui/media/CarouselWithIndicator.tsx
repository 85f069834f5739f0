import { useState, type ReactNode } from 'react'
import { PageView } from '../lists/PageView'
import { useHasAppeared } from '../page/useHasAppeared'
import styles from './CarouselWithIndicator.module.css'

interface Props {
  items: readonly ReactNode[]
  /** The height of pages and dots together. */
  height: number
  /** The height of the pages. */
  sliderHeight: number
  enableScroll?: boolean
}

/** Pages that wrap around, with a dot for each. */
export function CarouselWithIndicator({ items, height, sliderHeight, enableScroll }: Props) {
  const [current, setCurrent] = useState(0)
  const hasAppeared = useHasAppeared()
  // The first page is drawn first, then those that a swipe can reach.
  const isNear = (page: number) =>
    page === current || (hasAppeared && [1, items.length - 1].includes(Math.abs(page - current)))
  return (
    <div className={styles.carousel} style={{ height }}>
      {items.length > 0 && (
        <div style={{ height: sliderHeight }}>
          <PageView
            pages={items.map((item, page) => isNear(page) && item)}
            index={current}
            onChange={setCurrent}
            isLocked={!enableScroll}
            isEndless
          />
        </div>
      )}
      {items.length > 1 && (
        <div className={styles.dots} aria-hidden="true">
          {items.map((_, index) => (
            <span key={index} className={index === current ? styles.current : undefined} />
          ))}
        </div>
      )}
    </div>
  )
}
