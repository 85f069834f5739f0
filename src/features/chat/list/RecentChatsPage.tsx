import { addCircleOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useContext } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { OpenedContext } from '@/ui/page/OpenedContext'
import { OfflineBanner } from '@/ui/states/OfflineBanner'
import { ChatroomList } from './ChatroomList'
import { RecentChatsPageController } from './RecentChatsPageController'

export const RecentChatsPage = observer(function RecentChatsPage() {
  const list = find('ChatroomListController')
  const opened = useContext(OpenedContext)
  const controller = useController(() => new RecentChatsPageController(list.userNo, opened))
  return (
    <>
      <CustomAppBar
        title={t('chats')}
        header
        showBack={false}
        centerTitle={false}
        actions={
          <IconButton
            icon={addCircleOutline}
            label={t('new_chat')}
            onClick={() => controller.startNewChat()}
          />
        }
      />
      <OfflineBanner />
      <ChatroomList list={list} controller={controller} />
    </>
  )
})
