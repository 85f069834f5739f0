import { FirebaseAuthentication } from '@capacitor-firebase/authentication'
import { signOutOfCloud } from '../signOutOfCloud'
import type { ChooseAccount } from './OutsideAccount'

/** Uses the phone's own sign-in of these companies, which knows the user's accounts. */
export const choose: ChooseAccount = async (maker) => {
  const { user } =
    maker === 'google'
      ? await FirebaseAuthentication.signInWithGoogle({ scopes: ['email'] })
      : await FirebaseAuthentication.signInWithFacebook({ scopes: ['email', 'public_profile'] })
  await signOutOfCloud()
  const account = user?.providerData.find(({ providerId }) => providerId === `${maker}.com`)
  return (
    account && {
      id: account.uid,
      email: account.email ?? '',
      name: account.displayName ?? '',
    }
  )
}
