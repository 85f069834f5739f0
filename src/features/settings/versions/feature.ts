import { findIfPresent, provide } from '@/core/registry'
import { ChangelogController } from './ChangelogController'

export function provideVersions(): void {
  // Kept for the next user, since a new release is announced once for each start of the app.
  if (findIfPresent('ChangelogController')) return
  provide('ChangelogController', () => new ChangelogController())
}
