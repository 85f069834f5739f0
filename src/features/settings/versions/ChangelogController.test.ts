import { expect, test } from 'vitest'
import { provide, type Registered } from '@/core/registry'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import { ChangelogController } from './ChangelogController'
import type { MobileAppVersion } from './MobileAppVersion'

test.each([
  ['its own notes', { version: '1.0.0' }, '1.0.0'],
  ['those of the newest, where the server doesn’t know it', undefined, '1.1.0'],
])('an installed release has %s', async (_, installed: MobileAppVersion | undefined, shown) => {
  const service = {
    getAppVersion: async () => ResponseEntity.found(installed),
    getLatestAppVersion: async () => ResponseEntity.found({ version: '1.1.0' }),
  }
  provide('AppVersionService', () => service as Registered['AppVersionService'])
  const controller = new ChangelogController()
  await controller.initData()
  expect(controller.mobileAppVersion?.version).toBe(shown)
  expect(controller.viewState).toBe('idle')
})
