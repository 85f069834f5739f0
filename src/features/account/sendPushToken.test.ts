import { expect, test, vi } from 'vitest'
import { find, provide } from '@/core/registry'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { ProfileService } from './ProfileService'
import { sendPushToken } from './sendPushToken'

test('the server gets the push token although the first request is lost', async () => {
  const { cloud } = await signedInApp()
  const [anna] = cloud.family.adults
  provide('ProfileService', () => new ProfileService())
  find('PushAddress').keep('push-3')
  cloud.faults.add({ on: 'rest', path: '/api/user/', do: 'cut', times: 1 })
  vi.useFakeTimers({ toFake: ['setTimeout'] })

  await sendPushToken()
  expect(anna?.notificationToken).not.toBe('push-3')
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(anna?.notificationToken).toBe('push-3'))
})
