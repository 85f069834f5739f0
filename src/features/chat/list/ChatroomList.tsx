import { measureElement, useVirtualizer } from '@tanstack/react-virtual'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { SearchTextField } from '@/ui/form/SearchTextField'
import { observeSeenOffset, observeSeenRect } from '@/ui/lists/whileSeen'
import { ErrorBoundary } from '@/ui/states/ErrorBoundary'
import type { ChatroomListController } from './ChatroomListController'
import styles from './ChatroomList.module.css'
import { ChatroomTile } from './ChatroomTile'
import { NoChats } from './NoChats'
import type { RecentChatsPageController } from './RecentChatsPageController'

interface Props {
  list: ChatroomListController
  controller: RecentChatsPageController
}

/** px of a row with its margin and line, as in the styles. Rows with larger text are measured. */
const ROW_HEIGHT = 85

/** The searchable list of all chats. Only the rows on screen are drawn. */
export const ChatroomList = observer(function ChatroomList({ list, controller }: Props) {
  const { sortedChatrooms } = list
  const view = useRef<HTMLDivElement>(null)
  const rows = useVirtualizer<HTMLElement, HTMLElement>({
    count: sortedChatrooms.length,
    getScrollElement: () => view.current,
    estimateSize: () => ROW_HEIGHT,
    getItemKey: (row) => sortedChatrooms[row]!.chatroom.roomname,
    overscan: 5,
    measureElement: (row, entry, instance) =>
      row.offsetHeight > 0 ? measureElement(row, entry, instance) : ROW_HEIGHT,
    observeElementRect: observeSeenRect,
    observeElementOffset: observeSeenOffset,
  })

  useEffect(() => {
    list.scrollToRow = (row) => rows.scrollToIndex(row, { align: 'start', behavior: 'smooth' })
    return () => void (list.scrollToRow = undefined)
  }, [list, rows])

  return (
    <>
      <div className={styles.search}>
        <SearchTextField onChange={(text) => list.onChanged(text)} />
      </div>
      <div ref={view} className={styles.view}>
        {list.viewState === 'busy' || sortedChatrooms.length === 0 ? (
          <NoChats list={list} onStart={() => controller.startNewChat()} />
        ) : (
          <ul className={styles.rows} style={{ height: rows.getTotalSize() }}>
            {rows.getVirtualItems().map(({ key, index, start }) => (
              <li
                key={key}
                data-index={index}
                ref={rows.measureElement}
                style={{ transform: `translateY(${start}px)` }}
              >
                <ErrorBoundary
                  part="row"
                  onTap={() => controller.openChat(sortedChatrooms[index]!)}
                >
                  <ChatroomTile tile={sortedChatrooms[index]!} controller={controller} />
                </ErrorBoundary>
              </li>
            ))}
          </ul>
        )}
      </div>
    </>
  )
})
