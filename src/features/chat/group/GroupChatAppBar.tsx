import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { CustomImageBox } from '@/ui/pictures/CustomImageBox'
import { ChatTitle } from '../open/ChatTitle'
import type { GroupMainController } from './GroupMainController'

/** The group's picture and name, as they are now. */
export const GroupChatAppBar = observer(function GroupChatAppBar(props: {
  chat: GroupMainController
}) {
  const { name, photourl } = props.chat.group
  const picture = (
    <CustomImageBox size={40} shape="circle" address={photourl} placeholder="chat-group-icon" />
  )
  const title = (
    <ChatTitle picture={picture} name={name ?? t('loading')} status={t('tapherefrgrpinfo')} />
  )
  const openDetails = () => find('Navigator').open('/GroupDetails', { groupId: props.chat.chatId })
  return <CustomAppBar centerTitle={false} title={title} onAppbarTap={openDetails} />
})
