import { initializeApp } from 'firebase/app'
import {
  connectAuthEmulator,
  initializeAuth,
  inMemoryPersistence,
  PhoneAuthProvider,
  RecaptchaVerifier,
  signInWithCredential,
} from 'firebase/auth'
import { cloudProject } from '../cloudProject'
import type { PhoneVerification } from './PhoneVerification'

const { localHost, ...project } = cloudProject()
const auth = initializeAuth(initializeApp(project), { persistence: inMemoryPersistence })
if (localHost) {
  connectAuthEmulator(auth, `http://${localHost}`, { disableWarnings: true })
  // Otherwise the client would load its robot check from the internet.
  auth.settings.appVerificationDisabledForTesting = true
}

export const sendCode: PhoneVerification['sendCode'] = async (phoneNumber) => {
  const place = document.body.appendChild(document.createElement('div'))
  const verifier = new RecaptchaVerifier(auth, place, { size: 'invisible' })
  try {
    return await new PhoneAuthProvider(auth).verifyPhoneNumber(phoneNumber, verifier)
  } finally {
    verifier.clear()
    place.remove()
  }
}

/** The right code also signs in to the cloud project, which the app doesn't need. */
export const checkCode: PhoneVerification['checkCode'] = async (verificationId, code) => {
  await signInWithCredential(auth, PhoneAuthProvider.credential(verificationId, code))
  await auth.signOut()
}
