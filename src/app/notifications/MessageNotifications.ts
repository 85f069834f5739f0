import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { accountBox } from '@/platform/boxes/HiveHelper'
import { drawNotificationId } from '@/platform/push/Push'
import type { PushData, PushMessage } from '@/platform/push/PushMessage'

declare module '@/core/registry' {
  interface Registered {
    MessageNotifications: MessageNotifications
  }
}

/** Ids of the visible notifications, by chat. */
const messageNotificationList = accountBox<number[]>('messageNotificationList')

/** Notifications shown by the app itself. Opening a chat clears its own. */
export class MessageNotifications {
  async show({ data = {}, notification }: PushMessage): Promise<void> {
    const text = notification ?? { title: t('new_message') }
    const id = drawNotificationId()
    await this.insertMessageNotification(data, id)
    await find('Push').show({ id, ...text, data })
  }

  async insertMessageNotification(data: PushData, id: number): Promise<void> {
    const chat = chatOf(data)
    if (!chat) return
    const box = await find('HiveHelper').getBox(messageNotificationList)
    await box.put(chat, [...(box.get(chat) ?? []), id])
  }

  async clearLocalNotification(chat: string): Promise<void> {
    const box = await find('HiveHelper').getBox(messageNotificationList)
    const ids = box.get(chat)
    if (!ids) return
    await box.delete(chat)
    await find('Push').cancel(ids)
  }
}

/** The chat of a push message, by group id or the other user's number. */
export function chatOf({ groupid, peerid }: PushData): string | undefined {
  return groupid ?? peerid
}
