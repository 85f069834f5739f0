import { find } from '@/core/registry'
import { BaseService, type Answer } from '../http/BaseService'

declare module '@/core/registry' {
  interface Registered {
    AnalyticService: AnalyticService
  }
}

/** Reports to the server that the app is used on this phone. */
export class AnalyticService extends BaseService {
  userTrack(): Answer {
    return this.tell('/api/analytic/usertracking', {
      imei: find('DeviceDetails').imei,
      usertoken: this.ownToken,
      ischild: false,
      iswatch: false,
    })
  }
}
