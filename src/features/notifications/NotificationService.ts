import { BaseService, type Answer } from '@/platform/http/BaseService'
import { NotificationModel } from './records/NotificationModel'

declare module '@/core/registry' {
  interface Registered {
    NotificationService: NotificationService
  }
}

/** "singleClear" is about one notification, the others about all. */
export type NotificationUpdateType = 'singleClear' | 'readAll' | 'bulkClear'

export const PAGE_SIZE = 10

/** Requests that load notifications page by page, mark them as read and delete them. */
export class NotificationService extends BaseService {
  getUserNotifications(pageNum: number, { pageSize = PAGE_SIZE } = {}): Answer<NotificationModel> {
    return this.read(
      '/api/notif',
      { usertoken: this.ownToken, pagenum: String(pageNum), pagesize: String(pageSize) },
      NotificationModel.fromJson,
    )
  }

  updateNotification(id: string | undefined, type: NotificationUpdateType): Answer {
    return this.change('/api/notif/', {
      ...(type === 'singleClear' && { notifid: id }),
      ...(type === 'readAll' && { usertoken: this.ownToken }),
      isread: true,
    })
  }

  deleteNotification(id: string | undefined, type: NotificationUpdateType): Answer {
    return this.remove('/api/notif/', {
      usertoken: this.ownToken,
      ...(type === 'singleClear' && { notifid: id }),
    })
  }
}
