import { timezone } from '@/core/dates/DateTimeX'
import { find } from '@/core/registry'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { LocationDatesModel } from './records/LocationDatesModel'
import { LocationHistoryModel } from './records/LocationHistoryModel'
import { LocationSharingModel } from './records/LocationSharingModel'

declare module '@/core/registry' {
  interface Registered {
    ControlLocationService: ControlLocationService
  }
}

/** Requests about where the children are and were, and who may see it. */
export class ControlLocationService extends BaseService {
  /** The server only forwards the request. The position arrives in the watch's state document. */
  refreshLocation(imei: string): Answer {
    // The phone's own clock may be wrong, which would make the request look old.
    const refreshlocation = String(find('NetworkTime').now())
    return this.change('/api/device/', { imei, refreshlocation, devicetype: 'WATCH' })
  }

  updateLiveLocation(imei: string, livelocation: boolean): Answer {
    return this.change('/api/device/', { imei, livelocation, devicetype: 'WATCH' })
  }

  /** Corrects the family's location on the server; the IMEI stays empty. */
  updateDeviceGeolocation(chosen: {
    latitude: number
    longitude: number
    address?: string
    city?: string
    country?: string
  }): Answer {
    const { latitude, longitude, address = '', city = '', country = '' } = chosen
    return this.tell('/api/device/manualgeoloc', {
      imei: '',
      oldlatitude: 0,
      oldlongitude: 0,
      newlatitude: latitude,
      newlongitude: longitude,
      newaddress: address,
      newcity: city,
      newcountry: country,
    })
  }

  /** Oldest first. */
  getChildLocationDatesHistory(usertoken: string): Answer<LocationDatesModel> {
    const query = { usertoken, timezone: timezone() }
    return this.read('/api/device/datelochistory', query, LocationDatesModel.fromJson)
  }

  /** `selecteddate` is "yyyy-MM-dd". */
  getChildLocationHistory(usertoken: string, selecteddate: string): Answer<LocationHistoryModel> {
    // The clocks may have been changed since that day, or will be before its noon.
    const moment = Math.min(Date.now(), Date.parse(`${selecteddate}T12:00`))
    const query = { usertoken, selecteddate, timezone: timezone(new Date(moment)) }
    return this.read('/api/device/acclochistory', query, LocationHistoryModel.fromJson)
  }

  getLocationSharing(childtoken: string): Answer<LocationSharingModel> {
    return this.read('/api/device/locsharing', { childtoken }, LocationSharingModel.fromJson)
  }

  createLocationShare(usertoken: string[], childtoken: string): Answer {
    return this.tell('/api/device/locsharing', { usertoken, childtoken })
  }

  deleteLocationSharing(usertoken: string, childtoken: string): Answer {
    return this.remove('/api/device/locsharing', { usertoken, childtoken })
  }
}
