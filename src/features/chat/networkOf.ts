import { GroupChatFirebaseApi } from './group/GroupChatFirebaseApi'
import type { ChatNetworkApi } from './messages/ChatNetworkApi'
import { ChatFirebaseApi } from './private/ChatFirebaseApi'

/** The remote side of a private chat, or without the other one's number that of a group. */
export function networkOf(chatId: string, userNo: string, peerNo?: string): ChatNetworkApi {
  if (peerNo === undefined) return new GroupChatFirebaseApi(chatId, userNo)
  return new ChatFirebaseApi(chatId, userNo, peerNo)
}
