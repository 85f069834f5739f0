import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { BaseService } from '@/platform/http/BaseService'
import { HeartLineModel } from '@/features/activity/records/HeartLineModel'
import { StepsModel } from '@/features/activity/records/StepsModel'

declare module '@/core/registry' {
  interface Registered {
    ControlLocationService: ControlLocationService
  }
}

/** Where a watch or phone is, and how its child moves. Days are texts, "yyyy-MM-dd". */
export class ControlLocationService extends BaseService {
  /** The server only passes the request on; the place arrives in the watch's state document. */
  refreshLocation(imei: string): Promise<ResponseEntity<unknown>> {
    return this.tellWatch(imei, { refreshlocation: String(Date.now()) })
  }

  updateLiveLocation(imei: string, livelocation: boolean): Promise<ResponseEntity<unknown>> {
    return this.tellWatch(imei, { livelocation })
  }

  /** Corrects where the server believes the family's place to be. It never asks which device erred. */
  updateDeviceGeolocation(chosen: {
    latitude: number
    longitude: number
    address?: string
    city?: string
    country?: string
  }): Promise<ResponseEntity<unknown>> {
    const { latitude, longitude, address = '', city = '', country = '' } = chosen
    return this.serverRepository.loadEntityData({
      url: '/api/device/manualgeoloc',
      body: {
        imei: '',
        oldlatitude: 0,
        oldlongitude: 0,
        newlatitude: latitude,
        newlongitude: longitude,
        newaddress: address,
        newcity: city,
        newcountry: country,
      },
    })
  }

  /** Takes a phone off the map. */
  clearPhoneLocation(imei: string): Promise<ResponseEntity<unknown>> {
    return this.serverRepository.loadEntityData({
      url: '/api/device/',
      method: 'PUT',
      body: { imei, longitude: 0, latitude: 0, devicetype: 'PHONE' },
    })
  }

  /** The reading arrives in the watch's heart-rate document. */
  detectHeartRate(imei: string): Promise<ResponseEntity<unknown>> {
    return this.tellWatch(imei, { detectheartrate: String(Date.now()) })
  }

  updateMaxHeartRate(imei: string, maxheartrate: number): Promise<ResponseEntity<unknown>> {
    return this.tellWatch(imei, { maxheartrate })
  }

  updateHeartRateAlert(imei: string, heartratealert: boolean): Promise<ResponseEntity<unknown>> {
    return this.tellWatch(imei, { heartratealert })
  }

  getHeartLineData(
    imei: string,
    from: string,
    to: string,
  ): Promise<ResponseEntity<HeartLineModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/device/heartrate',
      method: 'GET',
      query: { imei, from, to },
      decoder: HeartLineModel.fromJson,
    })
  }

  getStepsGoal(imei: string): Promise<ResponseEntity<StepsModel>> {
    return this.getSteps({ imei })
  }

  getStepsData(imei: string, from: string, to: string): Promise<ResponseEntity<StepsModel>> {
    return this.getSteps({ imei, from, to })
  }

  setStepsGoal(imei: string, stepsgoal: number): Promise<ResponseEntity<unknown>> {
    return this.tellWatch(imei, { stepsgoal })
  }

  private getSteps(query: Record<string, string>): Promise<ResponseEntity<StepsModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/device/steps',
      method: 'GET',
      query,
      decoder: StepsModel.fromJson,
    })
  }

  private tellWatch(imei: string, what: Record<string, unknown>): Promise<ResponseEntity<unknown>> {
    return this.serverRepository.loadEntityData({
      url: '/api/device/',
      method: 'PUT',
      body: { imei, ...what, devicetype: 'WATCH' },
    })
  }
}
