import { FirebaseAuthentication } from '@capacitor-firebase/authentication'
import { decodeJwt } from 'jose/jwt/decode'
import { signOutOfCloud } from '../signOutOfCloud'
import type { ChooseAccount, OutsideAccount } from './OutsideAccount'

/** Uses the phone's own sign-in of these companies, which knows the user's accounts. */
export const choose: ChooseAccount = async (maker) => {
  const account = await (maker === 'google' ? chooseGoogle() : chooseFacebook())
  await signOutOfCloud()
  return account
}

/**
 * Skips the cloud project, which would then refuse a Facebook account with the same e-mail address. The
 * option `scopes` would open a second dialog that asks for lasting access.
 */
async function chooseGoogle(): Promise<OutsideAccount> {
  const { credential } = await FirebaseAuthentication.signInWithGoogle({ skipNativeAuth: true })
  const token = decodeJwt<{ email?: string; name?: string }>(credential?.idToken ?? '')
  return { id: token.sub ?? '', email: token.email ?? '', name: token.name ?? '' }
}

async function chooseFacebook(): Promise<OutsideAccount | undefined> {
  const scopes = ['email', 'public_profile']
  const { user } = await FirebaseAuthentication.signInWithFacebook({ scopes })
  const account = user?.providerData.find(({ providerId }) => providerId === 'facebook.com')
  return (
    account && {
      id: account.uid,
      email: account.email ?? '',
      name: account.displayName ?? '',
    }
  )
}
