import { when } from 'mobx'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { groupOf } from '@/features/chat/group/GroupModel'
import { joinedOnIn } from '@/features/chat/group/joinedOnIn'
import type { ChatroomListController } from '@/features/chat/list/ChatroomListController'
import type { ChatData } from '@/features/notifications/records/NotificationListItem'
import { loadContactDetail } from '@/features/people/loadContactDetail'
import { groupPath, userPath } from '@/platform/documents/paths'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { showPage } from './showPage'

const PATIENCE = 3000

/** Opens a notification's chat. */
export const ChatNotificationHandler = {
  async processChatNotification({ isGroup, groupId, peerId }: ChatData): Promise<void> {
    if (isGroup) await ChatNotificationHandler.openGroupChat(groupId)
    else await ChatNotificationHandler.openPrivateChat(peerId)
  },

  /** `peer` is the id of the other user's document. */
  async openPrivateChat(peer?: string): Promise<void> {
    if (!peer) return
    const isKnown = await whenKnown((chats) => chats.getChatId(peer) !== '')
    if (isKnown) return showChat(peer)
    const { data } = await find('Documents').read(userPath(peer))
    if (data) await showChat((data.phone as string | undefined) ?? peer)
  },

  async openGroupChat(groupId?: string): Promise<void> {
    if (!groupId) return
    const known = await whenKnown((chats) => chats.chatroomControllers.get(groupId)?.chatroom)
    if (known) return showGroup(groupId, known.joinedTimestamp)
    const { data } = await find('Documents').read(groupPath(groupId))
    const userNo = find('Session').fireStoreUserNo ?? ''
    if (!data || !groupOf(data).memberslist.includes(userNo))
      return ToastUtils.showToastInfo(t(data ? 'no_longer_in_group' : 'group_was_deleted'))
    await showGroup(groupId, joinedOnIn(data, userNo))
  },

  /** The first message of somebody who isn't a contact yet opens their profile. */
  async processPreChatNotification(peerPhone?: string): Promise<void> {
    const service = find('ContactService')
    const [own, pending] = await Promise.all([
      service.getRelatives(),
      service.getPendingRelatives(),
    ])
    const sent = own.data?.relatives?.find(
      ({ status, phone }) => status === 'ADD' && phone === peerPhone,
    )
    const received = pending.dataList.find(({ requestor }) => requestor?.phone === peerPhone)
    // The request was accepted, so there is a chat.
    if (!sent && !received) return ChatNotificationHandler.openPrivateChat(peerPhone)
    await showPage('/strangerContactProfilePage', {
      status: received ? 'request_received' : 'request_sent',
      contact: sent ?? (await loadContactDetail(received?.requestor ?? {})),
      pendingRequest: received,
    })
  },
}

/**
 * Looks something up in the phone's copy of the chat list. The copy takes a moment after the start, but no
 * connection.
 */
async function whenKnown<T>(read: (chats: ChatroomListController) => T): Promise<T> {
  const chats = find('ChatroomListController')
  const isOver = () => Boolean(read(chats)) || chats.viewState !== 'busy'
  await when(isOver, { timeout: PATIENCE }).catch(() => {})
  return read(chats)
}

async function showChat(peerNumber: string): Promise<void> {
  await showPage('/ChatPage', { peerNumber })
}

async function showGroup(groupId: string, joinedOn: number): Promise<void> {
  await showPage('/GroupChatMainPage', { groupId, joinedOn })
}
