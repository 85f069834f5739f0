import { isInternetReachable } from '@/platform/reachability'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { roomOf } from '../chatIds'

/** What the chat features know of a member. */
export interface Member {
  /** A picture that the user chose for this member. */
  aliasAvatar?: Blob
  avatar?: string
  /** The name that the user gave this member. */
  aliasName?: string
  nickname?: string
  name?: string
}

/** Small helps that the chat features share. */
export const Tessel = {
  /** For two who have no room yet: where they do, the list of chats knows it. */
  getChatId: roomOf,

  getNickname({ aliasName, nickname, name }: Member): string | undefined {
    return aliasName ?? nickname ?? name
  },

  /** One or two letters that stand for a name without a picture. */
  getInitials(name = ''): string {
    const [first, second] = name
      .replace(/[^A-Za-z0-9_ ]/g, '')
      .toUpperCase()
      .split(' ')
      .filter(Boolean)
    if (!first) return '?'
    return second ? first.charAt(0) + second.charAt(0) : first.slice(0, 2)
  },

  /** Tells the user when there is no internet. */
  async internetLookUp(): Promise<boolean> {
    const isReachable = await isInternetReachable()
    if (!isReachable) ToastUtils.showToastAlert('No internet connection')
    return isReachable
  },
}
