import { FirebaseMessaging } from '@capacitor-firebase/messaging'
import { LocalNotifications } from '@capacitor/local-notifications'
import { inBackground } from '@/core/inBackground'
import { permissionDialogs } from '../permissions/permissionDialogs'
import { sendToNotificationPort } from './notificationPort'
import type { LocalNotification, Push, PushListener } from './Push'
import { readFirebaseMessage, type PushData } from './PushMessage'

const channel = {
  id: 'high_importance_channel',
  name: 'High Importance Notifications',
  description: 'This channel is used for important notifications.',
  importance: 4,
} as const

/** The push service of the phone. */
export class PhonePush implements Push {
  async start(listener: PushListener): Promise<void> {
    // The plug-ins keep the tap that launched the app until there is a listener.
    await Promise.all([
      LocalNotifications.createChannel(channel),
      LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
        listener.onOpened((notification.extra ?? {}) as PushData),
      ),
      FirebaseMessaging.addListener('notificationActionPerformed', ({ notification }) =>
        listener.onOpened(readFirebaseMessage(notification).data ?? {}),
      ),
      FirebaseMessaging.addListener('tokenReceived', ({ token }) => listener.onToken(token)),
      FirebaseMessaging.addListener('notificationReceived', ({ notification }) => {
        const { data, title, body } = notification
        const message = readFirebaseMessage({ data, notification: { title, body } })
        if (document.hidden) sendToNotificationPort(message)
        else listener.onMessage(message)
      }),
    ])
    // At the first start, the dialog for the location may still be open. The push token needn't wait.
    const asking = permissionDialogs.add(() => FirebaseMessaging.requestPermissions())
    inBackground('PhonePush', asking)
  }

  async getToken(): Promise<string> {
    const { token } = await FirebaseMessaging.getToken()
    if (!token) throw new Error('Firebase Messaging token is empty')
    return token
  }

  deleteToken(): Promise<void> {
    return FirebaseMessaging.deleteToken()
  }

  async show({ id, title = '', body = '', data }: LocalNotification): Promise<void> {
    const smallIcon = 'ic_notification'
    const notification = { id, title, body, largeBody: body, smallIcon, extra: data }
    await LocalNotifications.schedule({
      notifications: [{ ...notification, channelId: channel.id }],
    })
  }

  async cancel(ids: readonly number[]): Promise<void> {
    await LocalNotifications.removeDeliveredNotificationsById({ ids: [...ids] })
  }

  async cancelAll(): Promise<void> {
    await Promise.all([
      LocalNotifications.removeAllDeliveredNotifications(),
      FirebaseMessaging.removeAllDeliveredNotifications(),
    ])
  }
}
