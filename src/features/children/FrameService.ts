import { BaseService } from '@/platform/http/BaseService'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { ZubDevice } from './records/ZubDevice'

/** The maker's other devices, and whom they belong to. */
export class FrameService extends BaseService {
  getAvailableFrame(usertoken: string): Promise<ResponseEntity<ZubDevice>> {
    return this.serverRepository.loadEntityData({
      url: '/api/device/frame',
      method: 'GET',
      query: { usertoken },
      decoder: ZubDevice.fromJson,
    })
  }
}
