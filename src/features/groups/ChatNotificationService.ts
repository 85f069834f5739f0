import { BaseService } from '@/platform/http/BaseService'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'

declare module '@/core/registry' {
  interface Registered {
    ChatNotificationService: ChatNotificationService
  }
}

/** Lets the watches of a chat's members know of a new message. */
export class ChatNotificationService extends BaseService {
  mqttPostMessageNotif(
    chatroomname: string,
    isgroup: boolean,
    member: string[],
    timestamp: number,
  ): Promise<ResponseEntity<unknown>> {
    return this.serverRepository.loadEntityData({
      url: '/api/user/child/mqttchatnotif',
      body: { chatroomname, timestamp, member, isgroup },
    })
  }
}
