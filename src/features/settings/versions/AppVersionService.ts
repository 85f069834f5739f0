import { find } from '@/core/registry'
import { BaseService, type Answer } from '@/platform/http/BaseService'
import { MobileAppVersion } from './MobileAppVersion'

declare module '@/core/registry' {
  interface Registered {
    AppVersionService: AppVersionService
  }
}

const PLATFORM = { isios: 'false', isandroid: 'true' }

/** Requests about releases of the app. */
export class AppVersionService extends BaseService {
  /** The newest release, once the server has told it. */
  latestAppVersion?: MobileAppVersion

  /** The newest release. */
  async getLatestAppVersion(): Answer<MobileAppVersion> {
    const entity = await this.ask(PLATFORM)
    this.latestAppVersion = entity.data ?? this.latestAppVersion
    return entity
  }

  /** The release that is installed. */
  async getAppVersion(): Answer<MobileAppVersion> {
    return this.ask({ version: await find('PackageDetails').versionNumber, ...PLATFORM })
  }

  private ask(query: Record<string, string>): Answer<MobileAppVersion> {
    return this.read('/api/etc/mobilever', query, MobileAppVersion.fromJson, { isForAnybody: true })
  }
}
