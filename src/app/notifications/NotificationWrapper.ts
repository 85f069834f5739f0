import { find } from '@/core/registry'
import type { NotificationListItem } from '@/features/notifications/records/NotificationListItem'
import { MapsLauncherUtil } from '@/platform/device/MapsLauncherUtil'
import { ChatNotificationHandler } from './ChatNotificationHandler'
import { ContactNotificationHandler } from './ContactNotificationHandler'
import { showPage } from './showPage'

declare module '@/core/registry' {
  interface Registered {
    NotificationWrapper: NotificationWrapper
  }
}

/** Opens the page that a notification is about, from the phone's tray or the user's list. */
export class NotificationWrapper {
  async handleNotification(item: NotificationListItem): Promise<void> {
    if (!find('Session').isSignedIn) return
    switch (item.notifType) {
      case 'chat':
        if (item.notificationType === 'PRE_CHAT_MESSAGE')
          await ChatNotificationHandler.processPreChatNotification(item.chatData?.peerId)
        else if (item.chatData) await ChatNotificationHandler.processChatNotification(item.chatData)
        break
      case 'emergency':
        await ChatNotificationHandler.openPrivateChat(item.emergencydata?.senderusername)
        break
      case 'post':
        if (item.data?.articleid) await showPage('/quiroMomentsSinglePage', item.data.articleid)
        break
      case 'safezone': {
        const { latitude, longitude } = item.safezonedata ?? {}
        if (latitude && longitude) MapsLauncherUtil.launchCoordinates(latitude, longitude)
        break
      }
      case 'addFriend':
        await ContactNotificationHandler.addFriend(item)
        break
      case 'childTransfer':
        await ContactNotificationHandler.childTransfer(item.childtransfer ?? {})
        break
      case 'nuclearFamily':
        await find('Navigator').open('/myFamilyPage')
        break
      case 'system':
      case 'heartRate':
      case 'update':
    }
  }
}
