import type { TextKey } from '@/core/texts/TextKey'
import { t } from '@/core/texts/translations'
import { showActions, type Action } from '@/ui/dialogs/showActions'
import type { IconName } from '@/ui/pictures/pictures'
import { isCreatorOf } from '../chatIds'
import { deleteGroup } from '../group/deleteGroup'
import { leaveGroup } from '../group/leaveGroup'
import type { ChatroomTileController } from './ChatroomTileController'
import type { RecentChatsPageController } from './RecentChatsPageController'

/** Offers what the user can do with a chat. */
export function showRecentChatsDialog(
  { chatroom, username }: ChatroomTileController,
  controller: RecentChatsPageController,
): Promise<void> {
  const { isgroup, pinned, muted, roomname } = chatroom
  const offer = (name: TextKey, icon: IconName, act: Action['act'], isGrave = false): Action => ({
    name: t(name),
    icon,
    isGrave,
    act,
  })
  const end = !isgroup
    ? offer('deletethischat', 'bin-solid', () => controller.deleteChat(chatroom), true)
    : isCreatorOf(roomname, controller.userNo)
      ? offer('deletegroup', 'bin-solid', () => deleteGroup(roomname, username), true)
      : offer('leavegroup', 'leave-group', () => leaveGroup(roomname, username), true)
  return showActions(username, [
    pinned
      ? offer('unpinchat', 'unpin-chat', () => controller.pinUnpinChat(chatroom))
      : offer('pinchat', 'pin-chat-solid', () => controller.pinUnpinChat(chatroom)),
    offer(muted ? 'unmutenotifications' : 'mutenotifications', 'mute-chat-solid', () =>
      controller.muteUnmuteChat(chatroom),
    ),
    end,
  ])
}
