import { GroupChatFirebaseApi } from './group/GroupChatFirebaseApi'
import type { ChatNetworkApi } from './messages/ChatNetworkApi'
import { ChatFirebaseApi } from './private/ChatFirebaseApi'

/** The connection of a private chat to the server, or of a group if `peerNo` is undefined. */
export function networkOf(chatId: string, userNo: string, peerNo?: string): ChatNetworkApi {
  if (peerNo === undefined) return new GroupChatFirebaseApi(chatId, userNo)
  return new ChatFirebaseApi(chatId, userNo, peerNo)
}
