import { expect, test } from 'vitest'
import { provide, type Registered } from '@/core/registry'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import { ChangelogController } from './ChangelogController'
import type { MobileAppVersion } from './MobileAppVersion'

test.each([
  ['the notes of the installed release', { version: '1.0.0' }, '1.0.0'],
  [
    'the notes of the newest release if the server doesn’t know the installed one',
    undefined,
    '1.1.0',
  ],
])('the page shows %s', async (_, installed: MobileAppVersion | undefined, shown) => {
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
