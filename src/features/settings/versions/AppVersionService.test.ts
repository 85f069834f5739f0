import { expect, test } from 'vitest'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { AppVersionService } from './AppVersionService'

test('loads the newest release and the installed one', async () => {
  const { cloud } = await signedInApp()
  const service = new AppVersionService()
  const platform = { isios: 'false', isandroid: 'true' }
  expect((await service.getLatestAppVersion()).data).toMatchObject({
    version: '1.0.0',
    emojiVersion: 1,
    isActive: true,
    isCritical: false,
  })
  expect(cloud.journal.entries('rest').at(-1)?.query).toEqual(platform)
  expect(await service.getAppVersion()).toMatchObject({ success: true })
  expect(cloud.journal.entries('rest').at(-1)?.query).toEqual({ version: '1.0.0', ...platform })
})
