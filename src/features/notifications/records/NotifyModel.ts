import type { NotificationListItem } from './NotificationListItem'

/** A suggestion by the app itself: to add a first contact or a first child. */
export type SystemNotifyType = 'contact' | 'childAccount'

/** An entry of the notifications page. */
export type NotifyModel =
  | { type: 'system'; systemType: SystemNotifyType }
  | { type: 'server'; notification: NotificationListItem }
