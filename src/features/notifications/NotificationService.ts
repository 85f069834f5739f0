import { find } from '@/core/registry'
import { BaseService } from '@/platform/http/BaseService'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { NotificationModel } from './records/NotificationModel'

declare module '@/core/registry' {
  interface Registered {
    NotificationService: NotificationService
  }
}

/** One notification, or all of them. */
export type NotificationUpdateType = 'singleClear' | 'readAll' | 'bulkClear'

type Answer = Promise<ResponseEntity<unknown>>

/** The user's notifications: page by page, read and deleted. */
export class NotificationService extends BaseService {
  getUserNotifications(
    pageNum: number,
    { pageSize = 10 } = {},
  ): Promise<ResponseEntity<NotificationModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/notif',
      method: 'GET',
      query: { usertoken: ownToken(), pagenum: String(pageNum), pagesize: String(pageSize) },
      decoder: NotificationModel.fromJson,
    })
  }

  updateNotification(id: string | undefined, type: NotificationUpdateType): Answer {
    return this.serverRepository.loadEntityData({
      url: '/api/notif/',
      method: 'PUT',
      body: {
        ...(type === 'singleClear' && { notifid: id }),
        ...(type === 'readAll' && { usertoken: ownToken() }),
        isread: true,
      },
    })
  }

  deleteNotification(id: string | undefined, type: NotificationUpdateType): Answer {
    return this.serverRepository.loadEntityData({
      url: '/api/notif/',
      method: 'DELETE',
      body: { usertoken: ownToken(), ...(type === 'singleClear' && { notifid: id }) },
    })
  }
}

function ownToken(): string {
  return find('Session').accessToken
}
