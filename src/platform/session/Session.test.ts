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

test('an interrupted sign-out ends at the next start, but who can’t be read is still somebody', async () => {
  file.set('user_model', '"{}"').set('has_traces', 'true')
  file.set('_access_token', 'sealed:bm90IG91cnM=')
  const session = await start()
  expect(session.isSignedIn).toBe(false)
  expect(file.has('user_model')).toBe(true)

  // Whoever signs in now finds nothing of the one before, whose push messages end too.
  await session.begin()
  expect([...file.keys()].toSorted()).toEqual(['has_traces', 'old_push_token'])

  file.set('user_model', '"{}"')
  await start()
  expect(file.has('user_model')).toBe(false)
})

test('a sign-up that was interrupted goes on where it was', async () => {
  file.clear()
  file.set('otp_model', '"{}"')
  await start()
  expect(file.has('otp_model')).toBe(true)
})
