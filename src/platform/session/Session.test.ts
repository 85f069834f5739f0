import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import { LocalStorage } from '../settings/LocalStorage'
import { file } from '../testing/preferences'
import { Session } from './Session'

vi.mock('@capacitor/preferences', () => import('../testing/preferences'))

async function start(): Promise<Session> {
  const storage = await LocalStorage.init()
  provide('LocalStorage', () => storage)
  const session = new Session()
  await session.resume()
  return session
}

test('an interrupted sign-out is finished at the next start, unless the token is only unreadable', async () => {
  file.set('user_model', '"{}"').set('has_traces', 'true')
  file.set('_access_token', 'sealed:bm90IG91cnM=')
  const session = await start()
  expect(session.isSignedIn).toBe(false)
  expect(file.has('user_model')).toBe(true)

  // The next user finds nothing of the last one, whose push token is still to be replaced.
  await session.begin()
  expect([...file.keys()].toSorted()).toEqual(['has_traces', 'old_push_token'])

  file.set('user_model', '"{}"')
  await start()
  expect(file.has('user_model')).toBe(false)
})

test('an interrupted sign-up can be continued', async () => {
  file.clear()
  file.set('otp_model', '"{}"')
  await start()
  expect(file.has('otp_model')).toBe(true)
})
