import { find } from '@/core/registry'
import { BaseService } from '@/platform/http/BaseService'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'
import { MobileAppVersion } from './MobileAppVersion'

declare module '@/core/registry' {
  interface Registered {
    AppVersionService: AppVersionService
  }
}

const PLATFORM = { isios: 'false', isandroid: 'true' }

/** Asks which releases of the app there are. */
export class AppVersionService extends BaseService {
  /** The newest release. */
  getLatestAppVersion(): Promise<ResponseEntity<MobileAppVersion>> {
    return this.ask(PLATFORM)
  }

  /** The release that is installed. */
  async getAppVersion(): Promise<ResponseEntity<MobileAppVersion>> {
    return this.ask({ version: await find('PackageDetails').versionNumber, ...PLATFORM })
  }

  private ask(query: Record<string, string>): Promise<ResponseEntity<MobileAppVersion>> {
    return this.serverRepository.loadEntityData({
      url: '/api/etc/mobilever',
      method: 'GET',
      query,
      decoder: MobileAppVersion.fromJson,
    })
  }
}
