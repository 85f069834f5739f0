import { Capacitor } from '@capacitor/core'
import { provide } from '@/core/registry'
import { BrowserPush } from '@/platform/push/BrowserPush'
import { PhonePush } from '@/platform/push/PhonePush'
import { FcmUtils } from './FcmUtils'
import { MessageNotifications } from './MessageNotifications'
import { NotificationWrapper } from './NotificationWrapper'

export function providePush(): void {
  provide('Push', () => (Capacitor.isNativePlatform() ? new PhonePush() : new BrowserPush()))
  provide('MessageNotifications', () => new MessageNotifications())
  provide('NotificationWrapper', () => new NotificationWrapper())
  provide('FcmUtils', () => new FcmUtils())
}
