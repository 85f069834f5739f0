import { FirebaseAuthentication } from '@capacitor-firebase/authentication'

/**
 * Signs out of the cloud project, which only verifies numbers and accounts. On phones without
 * Facebook's keys the plug-in signs out and then rejects.
 */
export async function signOutOfCloud(): Promise<void> {
  await FirebaseAuthentication.signOut().catch(() => {})
}
