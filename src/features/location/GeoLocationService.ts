import { withPoint } from '@/core/decimal'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { GeoLocationCategoryModel } from './records/GeoLocationCategoryModel'
import { KidsFrequentLocationModel } from './records/KidsFrequentLocationModel'
import { GeoLocationTaggingModel } from './records/GeoLocationTaggingModel'

declare module '@/core/registry' {
  interface Registered {
    GeoLocationService: GeoLocationService
  }
}

export interface GeolocationTagging {
  address: string
  categoryid: number
  isviewable: boolean
  locationlabel: string
  latitude: number
  longitude: number
  macaddress: string[]
  usertoken: string
}

const TAGGING = '/api/device/geotagging'

/** Smart locations: the places that a user has saved, and those where the children often are. */
export class GeoLocationService extends BaseService {
  /** `selecteddate` has the form yyyy-MM-dd. `timezone` is the offset from UTC as HH:00. */
  getKidsFrequentLocation(
    admintoken: string,
    selecteddate: string,
    timezone: string,
  ): Answer<KidsFrequentLocationModel> {
    return this.read(
      '/api/device/kidsfrequentloc',
      { admintoken, selecteddate, timezone },
      KidsFrequentLocationModel.fromJson,
    )
  }

  getGeolocationTagging(usertoken: string): Answer<GeoLocationTaggingModel> {
    // An empty `tagid` loads all places.
    return this.read(TAGGING, { usertoken, tagid: '' }, GeoLocationTaggingModel.fromJson)
  }

  getSmartLocationStatus(usertoken: string): Answer<boolean> {
    return this.read('/api/device/turnsmartloc', { usertoken }, (isOn) => isOn === true)
  }

  /** The server can only invert the switch, not set it. */
  toggleSmartLocationStatus(usertoken: string): Answer {
    return this.serverRepository.loadEntityData({
      url: '/api/device/turnsmartloc',
      query: { usertoken },
    })
  }

  getGeolocationCategory(): Answer<GeoLocationCategoryModel> {
    return this.read('/api/device/geocategory', undefined, GeoLocationCategoryModel.fromJson)
  }

  createGeolocationTagging(place: GeolocationTagging): Answer {
    return this.tell(TAGGING, bodyOf(place))
  }

  updateGeolocationTagging(id: number, place: GeolocationTagging): Answer {
    return this.change(TAGGING, { id, ...bodyOf(place) })
  }

  deleteGeolocationTagging(tagid: number): Answer {
    const query = { tagid: String(tagid) }
    return this.serverRepository.loadEntityData({ url: TAGGING, method: 'DELETE', query })
  }

  /** Inverts `isviewable`. */
  toggleViewable(place: GeoLocationTaggingModel): Answer {
    const { id, categoryid, usertoken, locationlabel, longitude, latitude, address } = place
    return this.change(TAGGING, {
      id,
      categoryid,
      usertoken,
      locationlabel,
      longitude,
      latitude,
      address,
      isviewable: !place.isviewable,
      macaddress: place.macaddress.map(({ macaddress }) => macaddress),
    })
  }
}

const bodyOf = ({ latitude, longitude, ...place }: GeolocationTagging) => ({
  ...place,
  longitude: withPoint(longitude),
  latitude: withPoint(latitude),
})
