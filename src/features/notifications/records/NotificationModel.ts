import { integer, list } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { NotificationListItem } from './NotificationListItem'

const fields = {
  data: list(NotificationListItem, 'data').leftOutWhenAbsent(),
  /** Of all notifications, not only of this page. */
  unreadCount: integer('unreadCount'),
}

/** One page of the user's notifications. */
export const NotificationModel = record('NotificationModel', fields)
export type NotificationModel = RecordOf<typeof fields>
