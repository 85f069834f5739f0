import { BaseService } from '@/platform/http/BaseService'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { CountryListModel } from './CountryListModel'

/** What must be known before anybody signs in. */
export class PreLaunchService extends BaseService {
  getCountryList(): Promise<ResponseEntity<CountryListModel>> {
    return this.serverRepository.loadEntityData({
      url: '/api/country/',
      method: 'GET',
      decoder: CountryListModel.fromJson,
      cacheJson: true,
    })
  }
}
