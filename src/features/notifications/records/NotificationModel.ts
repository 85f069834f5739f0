import { integer, list } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { NotificationListItem } from './NotificationListItem'

const fields = {
  data: list(NotificationListItem, 'data').leftOutWhenAbsent(),
  /** Counts all notifications, not only those of this page. */
  unreadCount: integer('unreadCount'),
}

/** A page of the user's notifications. */
export const NotificationModel = record('NotificationModel', fields)
export type NotificationModel = RecordOf<typeof fields>
