import { Capacitor } from '@capacitor/core'
import { provide } from '@/core/registry'
import { BrowserPush } from '@/platform/push/BrowserPush'
import { PhonePush } from '@/platform/push/PhonePush'
import { FcmUtils } from './FcmUtils'
import { MessageNotifications } from './MessageNotifications'

export function providePush(): void {
  provide('Push', () => (Capacitor.isNativePlatform() ? new PhonePush() : new BrowserPush()))
  provide('MessageNotifications', () => new MessageNotifications())
  provide('FcmUtils', () => new FcmUtils())
}
