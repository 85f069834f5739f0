import { find } from '@/core/registry'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { HeartLineModel } from './records/HeartLineModel'
import { StepsModel } from './records/StepsModel'

declare module '@/core/registry' {
  interface Registered {
    ActivityService: ActivityService
  }
}

/** Requests about a child's steps and heart rate. Days have the form yyyy-MM-dd. */
export class ActivityService extends BaseService {
  getStepsGoal(imei: string): Answer<StepsModel> {
    return this.getSteps({ imei })
  }

  getStepsData(imei: string, from: string, to: string): Answer<StepsModel> {
    return this.getSteps({ imei, from, to })
  }

  setStepsGoal(imei: string, stepsgoal: number): Answer {
    return this.tellWatch(imei, { stepsgoal })
  }

  /** The reading arrives in the watch's heart-rate document. */
  detectHeartRate(imei: string): Answer {
    // The phone's own clock may be wrong, which would make the request look old.
    return this.tellWatch(imei, { detectheartrate: String(find('NetworkTime').now()) })
  }

  getHeartLineData(imei: string, from: string, to: string): Answer<HeartLineModel> {
    return this.read('/api/device/heartrate', { imei, from, to }, HeartLineModel.fromJson)
  }

  updateMaxHeartRate(imei: string, maxheartrate: number): Answer {
    return this.tellWatch(imei, { maxheartrate })
  }

  updateHeartRateAlert(imei: string, heartratealert: boolean): Answer {
    return this.tellWatch(imei, { heartratealert })
  }

  private getSteps(query: Record<string, string>): Answer<StepsModel> {
    return this.read('/api/device/steps', query, StepsModel.fromJson)
  }

  private tellWatch(imei: string, what: Record<string, unknown>): Answer {
    return this.change('/api/device/', { imei, ...what, devicetype: 'WATCH' })
  }
}
