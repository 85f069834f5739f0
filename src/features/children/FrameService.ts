import { BaseService, type Answer } from '@/platform/http/BaseService'
import { ZubDevice } from './records/ZubDevice'

declare module '@/core/registry' {
  interface Registered {
    FrameService: FrameService
  }
}

/** The maker's other devices, and whom they belong to. */
export class FrameService extends BaseService {
  getAvailableFrame(usertoken: string): Answer<ZubDevice> {
    return this.read('/api/device/frame', { usertoken }, ZubDevice.fromJson)
  }
}
