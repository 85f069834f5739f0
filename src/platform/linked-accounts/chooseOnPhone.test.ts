import { UnsecuredJWT } from 'jose'
import { expect, test, vi } from 'vitest'
import { choose } from './chooseOnPhone'

const email = 'anna@example.com'
const name = 'Anna'

/** A cloud project refuses an address that it knows from another company. */
vi.mock('@capacitor-firebase/authentication', () => {
  const known = new Map<string, string>()
  const signIn = (providerId: string, uid: string) => {
    if ((known.get(email) ?? providerId) !== providerId)
      throw new Error('account-exists-with-different-credential')
    known.set(email, providerId)
    return { providerData: [{ providerId, uid, email, displayName: name }] }
  }
  return {
    FirebaseAuthentication: {
      signInWithGoogle: async (options?: { skipNativeAuth?: boolean }) => ({
        user: options?.skipNativeAuth ? null : signIn('google.com', 'g-1'),
        credential: { idToken: new UnsecuredJWT({ sub: 'g-1', email, name }).encode() },
      }),
      signInWithFacebook: async () => ({ user: signIn('facebook.com', 'f-1') }),
      signOut: async () => {},
    },
  }
})

test('a Google and a Facebook account with the same e-mail address can both be used', async () => {
  expect(await choose('google')).toEqual({ id: 'g-1', email, name })
  expect(await choose('facebook')).toEqual({ id: 'f-1', email, name })
  expect(await choose('google')).toEqual({ id: 'g-1', email, name })
})
