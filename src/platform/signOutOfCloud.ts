import { FirebaseAuthentication } from '@capacitor-firebase/authentication'

/**
 * The cloud project only proves numbers and accounts. On phones without Facebook's keys the plug-in
 * signs out and then fails.
 */
export async function signOutOfCloud(): Promise<void> {
  await FirebaseAuthentication.signOut().catch(() => {})
}
