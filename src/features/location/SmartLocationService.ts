import { BaseService } from '@/platform/http/BaseService'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { GeoLocationCategoryModel } from './records/SmartLocationCategoryModel'
import { KidsFrequentLocationModel } from './records/SmartLocationFrequentModel'
import { GeoLocationTaggingModel } from './records/SmartLocationTaggingModel'

declare module '@/core/registry' {
  interface Registered {
    GeoLocationService: GeoLocationService
  }
}

type Answer = Promise<ResponseEntity<unknown>>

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

/** Smart locations: the places that a user tags, and those where the children often are. */
export class GeoLocationService extends BaseService {
  /** The day as yyyy-MM-dd, the phone's distance from UTC as HH:00. */
  getKidsFrequentLocation(
    admintoken: string,
    selecteddate: string,
    timezone: string,
  ): Promise<ResponseEntity<KidsFrequentLocationModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/device/kidsfrequentloc',
      method: 'GET',
      query: { admintoken, selecteddate, timezone },
      decoder: KidsFrequentLocationModel.fromJson,
    })
  }

  getGeolocationTagging(usertoken: string): Promise<ResponseEntity<GeoLocationTaggingModel>> {
    return this.serverRepository.loadEntityData({
      url: TAGGING,
      method: 'GET',
      // Without a value it asks for all places.
      query: { usertoken, tagid: '' },
      decoder: GeoLocationTaggingModel.fromJson,
    })
  }

  getSmartLocationStatus(usertoken: string): Promise<ResponseEntity<boolean>> {
    return this.serverRepository.loadEntityData({
      url: '/api/device/turnsmartloc',
      method: 'GET',
      query: { usertoken },
      decoder: (isOn) => isOn === true,
    })
  }

  /** The server flips the switch, whichever way it stands. */
  toggleSmartLocationStatus(usertoken: string): Answer {
    return this.serverRepository.loadEntityData({
      url: '/api/device/turnsmartloc',
      query: { usertoken },
    })
  }

  getGeolocationCategory(): Promise<ResponseEntity<GeoLocationCategoryModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/device/geocategory',
      method: 'GET',
      decoder: GeoLocationCategoryModel.fromJson,
    })
  }

  createGeolocationTagging(place: GeolocationTagging): Answer {
    return this.serverRepository.loadEntityData({ url: TAGGING, body: bodyOf(place) })
  }

  updateGeolocationTagging(id: number, place: GeolocationTagging): Answer {
    const body = { id, ...bodyOf(place) }
    return this.serverRepository.loadEntityData({ url: TAGGING, method: 'PUT', body })
  }

  deleteGeolocationTagging(tagid: number): Answer {
    const query = { tagid: String(tagid) }
    return this.serverRepository.loadEntityData({ url: TAGGING, method: 'DELETE', query })
  }

  /** Shows a hidden place, or hides a shown one. */
  toggleViewable(place: GeoLocationTaggingModel): Answer {
    const { id, categoryid, usertoken, locationlabel, longitude, latitude, address } = place
    return this.serverRepository.loadEntityData({
      url: TAGGING,
      method: 'PUT',
      body: {
        id,
        categoryid,
        usertoken,
        locationlabel,
        longitude,
        latitude,
        address,
        isviewable: !place.isviewable,
        macaddress: place.macaddress.map(({ macaddress }) => macaddress),
      },
    })
  }
}

const bodyOf = ({ latitude, longitude, ...place }: GeolocationTagging) => ({
  ...place,
  longitude: String(longitude),
  latitude: String(latitude),
})
