import type { LocalCloud } from '../../LocalCloud'
import { open, type Routes } from '../Routes'
import { translationsVersion } from './translations'

export const appVersion: Routes = {
  'GET /api/etc/mobilever': open(({ query, cloud }) => ({
    ...releaseOf(query.text('version', ''), cloud),
    MOBILETRANS_VERSION: translationsVersion(),
    EMOJI_VERSION: 1,
    ChangeLog: 'See your children on the map.',
    AndroidUrl: 'https://example.com/app/android',
    BackupUrl: 'https://example.com/app',
    HuaweiUrl: 'https://example.com/app/huawei',
    IosUrl: 'https://example.com/app/ios',
    IsActive: true,
    VersionDate: '2025-12-01T00:00:00Z',
  })),
}

/** The release with this version number, or the newest one if it is empty. */
const releaseOf = (Version: string, { newestRelease }: LocalCloud) =>
  Version ? { Version, IsCritical: false } : newestRelease
