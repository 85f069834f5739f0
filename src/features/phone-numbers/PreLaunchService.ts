import { BaseService, type Answer } from '@/platform/http/BaseService'
import { CountryListModel } from './CountryListModel'

declare module '@/core/registry' {
  interface Registered {
    PreLaunchService: PreLaunchService
  }
}

/** Requests that are needed before anybody signs in. */
export class PreLaunchService extends BaseService {
  getCountryList(): Answer<CountryListModel> {
    return this.read('/api/country/', undefined, CountryListModel.fromJson, {
      cacheJson: true,
      isForAnybody: true,
    })
  }
}
