import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useIsLate } from '@/ui/states/useIsLate'
import { ViewStateBusyWidget } from '@/ui/states/ViewStateBusyWidget'
import { ViewStateEmptyWidget } from '@/ui/states/ViewStateEmptyWidget'
import { ViewStateWidget } from '@/ui/states/ViewStateWidget'
import type { ChatroomListController } from './ChatroomListController'

interface Props {
  list: ChatroomListController
  onStart: () => unknown
}

/** Shown instead of the chats while they load, when they can't be loaded, and when there are none. */
export const NoChats = observer(function NoChats({ list, onStart }: Props) {
  if (list.viewState === 'busy') return <WaitingForChats list={list} />
  if (list.searchText) return <ViewStateWidget message={t('nosearchresult')} />
  return (
    <ViewStateEmptyWidget
      image="empty-chats"
      message={t('no_chats_yet')}
      buttonText={t('say_hello')}
      onPressed={onStart}
    />
  )
})

const PATIENCE = 10_000

/** The phone retries by itself, so there is no button for it. */
export const WaitingForChats = observer(function WaitingForChats({ list }: Pick<Props, 'list'>) {
  const isLate = useIsLate(PATIENCE)
  if (!find('Connectivity').isInternetAvailable)
    return <ViewStateWidget image="no-connection" message={t('no_internet_connection')} />
  // With the first chats there, the server responds, if slowly.
  if (isLate && !list.hasRooms)
    return <ViewStateWidget image="something-wrong" message={t('connection_error')} />
  return <ViewStateBusyWidget />
})
