import { find } from '@/core/registry'
import { BaseService } from '../http/BaseService'
import type { ResponseEntity } from '../http/ResponseEntity'

/** Tells the server that somebody uses the app on this phone. */
export class AnalyticService extends BaseService {
  userTrack(): Promise<ResponseEntity<unknown>> {
    return this.serverRepository.loadEntityData({
      url: '/api/analytic/usertracking',
      body: {
        imei: find('DeviceDetails').imei,
        usertoken: find('Session').accessToken,
        ischild: false,
        iswatch: false,
      },
    })
  }
}
