import { find } from '@/core/registry'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { HeartLineModel } from '@/features/activity/records/HeartLineModel'
import { StepsModel } from '@/features/activity/records/StepsModel'

declare module '@/core/registry' {
  interface Registered {
    ControlLocationService: ControlLocationService
  }
}

/**
 * Requests about the location, steps and heart rate of watches and phones. Days have the form
 * yyyy-MM-dd.
 */
export class ControlLocationService extends BaseService {
  /** The server only forwards the request. The position arrives in the watch's state document. */
  refreshLocation(imei: string): Answer {
    return this.tellWatch(imei, { refreshlocation: networkTime() })
  }

  updateLiveLocation(imei: string, livelocation: boolean): Answer {
    return this.tellWatch(imei, { livelocation })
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

  /** Marks a phone's position as unknown, which removes it from the map. */
  clearPhoneLocation(imei: string): Answer {
    return this.change('/api/device/', { imei, longitude: 0, latitude: 0, devicetype: 'PHONE' })
  }

  /** The reading arrives in the watch's heart-rate document. */
  detectHeartRate(imei: string): Answer {
    return this.tellWatch(imei, { detectheartrate: networkTime() })
  }

  updateMaxHeartRate(imei: string, maxheartrate: number): Answer {
    return this.tellWatch(imei, { maxheartrate })
  }

  updateHeartRateAlert(imei: string, heartratealert: boolean): Answer {
    return this.tellWatch(imei, { heartratealert })
  }

  getHeartLineData(imei: string, from: string, to: string): Answer<HeartLineModel> {
    return this.read('/api/device/heartrate', { imei, from, to }, HeartLineModel.fromJson)
  }

  getStepsGoal(imei: string): Answer<StepsModel> {
    return this.getSteps({ imei })
  }

  getStepsData(imei: string, from: string, to: string): Answer<StepsModel> {
    return this.getSteps({ imei, from, to })
  }

  setStepsGoal(imei: string, stepsgoal: number): Answer {
    return this.tellWatch(imei, { stepsgoal })
  }

  private getSteps(query: Record<string, string>): Answer<StepsModel> {
    return this.read('/api/device/steps', query, StepsModel.fromJson)
  }

  private tellWatch(imei: string, what: Record<string, unknown>): Answer {
    return this.change('/api/device/', { imei, ...what, devicetype: 'WATCH' })
  }
}

/** The phone's own clock may be wrong, which would make the request look old. */
const networkTime = () => String(find('NetworkTime').now())
