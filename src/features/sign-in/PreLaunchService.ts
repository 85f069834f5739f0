import { BaseService, type Answer } from '@/platform/http/BaseService'
import { CountryListModel } from './CountryListModel'

/** What must be known before anybody signs in. */
export class PreLaunchService extends BaseService {
  getCountryList(): Answer<CountryListModel> {
    return this.read('/api/country/', undefined, CountryListModel.fromJson, { cacheJson: true })
  }
}
