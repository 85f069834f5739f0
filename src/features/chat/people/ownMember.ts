import { find } from '@/core/registry'
import { ChatUserModel } from './ChatUserModel'

/** The signed-in user as others see them in a chat. */
export function ownMember(): ChatUserModel {
  const { userModel, fireStoreUserNo: phone = '' } = find('Session')
  const nickname = userModel?.fullname || userModel?.name || userModel?.username || ''
  const own = { nickname, avatar: userModel?.avatar, ...find('DataModel').currentUser }
  return ChatUserModel.fromJson({ ...own, phone })
}
