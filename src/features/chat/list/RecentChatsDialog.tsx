import type { TextKey } from '@/core/texts/TextKey'
import { t } from '@/core/texts/translations'
import { deleteGroup } from '@/features/groups/deleteGroup'
import { leaveGroup } from '@/features/groups/leaveGroup'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { SheetRow } from '@/ui/dialogs/SheetRow'
import type { IconName } from '@/ui/pictures/pictures'
import { isCreatorOf } from '../chatIds'
import type { ChatroomTileController } from './ChatroomTileController'
import styles from './RecentChatsDialog.module.css'
import type { RecentChatsPageController } from './RecentChatsPageController'

type Act = () => Promise<unknown>

/** Offers what the user can do with a chat. */
export async function showRecentChatsDialog(
  { chatroom, username }: ChatroomTileController,
  controller: RecentChatsPageController,
): Promise<void> {
  const { isgroup, pinned, muted, roomname } = chatroom
  const isCreator = isgroup && isCreatorOf(roomname, controller.userNo)
  const act = await dialogStack.open<Act>(
    (close) => {
      const offer = (name: TextKey, icon: IconName, action: Act, isGrave = false) => (
        <SheetRow icon={icon} isGrave={isGrave} onClick={() => close(action)}>
          {t(name)}
        </SheetRow>
      )
      return (
        <div className={styles.actions}>
          <h2 dir="auto">{username}</h2>
          {pinned
            ? offer('unpinchat', 'pin-chat-solid', () => controller.pinUnpinChat(chatroom))
            : offer('pinchat', 'unpin-chat', () => controller.pinUnpinChat(chatroom))}
          {offer(muted ? 'unmutenotifications' : 'mutenotifications', 'mute-chat-solid', () =>
            controller.muteUnmuteChat(chatroom),
          )}
          {!isgroup &&
            offer('deletethischat', 'bin-solid', () => controller.deleteChat(chatroom), true)}
          {isCreator &&
            offer('deletegroup', 'bin-solid', () => deleteGroup(roomname, username), true)}
          {isgroup &&
            !isCreator &&
            offer('leavegroup', 'leave-group', () => leaveGroup(roomname, username), true)}
        </div>
      )
    },
    { form: 'sheet', label: username },
  )
  await act?.()
}
