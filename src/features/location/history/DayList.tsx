import { useVirtualizer } from '@tanstack/react-virtual'
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { observeSeenOffset } from '@/ui/lists/whileSeen'
import { useHasAppeared } from '@/ui/page/useHasAppeared'
import { ErrorBoundary } from '@/ui/states/ErrorBoundary'
import styles from './DayList.module.css'
import type { LocationHistoryController } from './LocationHistoryController'
import { LocationHistoryWidget } from './LocationHistoryWidget'

/** 12 % of the screen's height, but at least 84 px, which its lines need. */
const rowHeight = () => Math.max(0.12 * innerHeight, 84)

interface Props {
  controller: LocationHistoryController
  /** Called after a tap on a point with a valid position. */
  onTap: () => void
}

/** The points of a day as a list. Only the visible rows are drawn. */
export const DayList = observer(function DayList({ controller, onTap }: Props) {
  const { list, child, selectedLocationId } = controller
  const view = useRef<HTMLDivElement>(null)
  const rows = useVirtualizer<HTMLElement, HTMLElement>({
    count: list.length,
    getScrollElement: () => view.current,
    estimateSize: rowHeight,
    observeElementOffset: observeSeenOffset,
    overscan: 2,
    // Draws the map first and the list one frame later.
    enabled: useHasAppeared(),
  })
  const choose = (index: number) => {
    if (!controller.updateSelectedLocation(list[index]!)) return
    rows.scrollToOffset(0)
    onTap()
  }
  return (
    <div ref={view} className={styles.view}>
      <ul className={styles.rows} style={{ height: rows.getTotalSize() }}>
        {rows.getVirtualItems().map(({ key, index, start, size }) => (
          <li key={key} style={{ height: size, transform: `translateY(${start}px)` }}>
            <ErrorBoundary part="row">
              <LocationHistoryWidget
                points={list}
                index={index}
                name={child.name}
                isSelected={selectedLocationId === String(list[index]?.id)}
                onTap={() => choose(index)}
              />
            </ErrorBoundary>
          </li>
        ))}
      </ul>
    </div>
  )
})
