import { reportError } from '@/core/reportError'
import { ChatUserModel } from './ChatUserModel'
import { followKnown } from '@/platform/documents/knownDocuments'
import { userPath } from '@/platform/documents/paths'

/** Reports a member's profile, now and whenever it changes. */
export function followMember(userNo: string, tell: (member: ChatUserModel) => void): () => void {
  return followKnown(userPath(userNo), (user) => {
    if (!user) return
    try {
      tell(ChatUserModel.fromJson(user))
    } catch (error) {
      reportError('followMember', error)
    }
  })
}
