import { addCircleOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { OfflineBanner } from '@/ui/states/OfflineBanner'
import { ChatroomList } from './ChatroomList'
import { RecentChatsPageController } from './RecentChatsPageController'

export const RecentChatsPage = observer(function RecentChatsPage() {
  const list = find('ChatroomListController')
  const controller = useController(() => new RecentChatsPageController(list.userNo))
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
