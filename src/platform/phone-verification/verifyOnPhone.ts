import { FirebaseAuthentication } from '@capacitor-firebase/authentication'
import { signOutOfCloud } from '../signOutOfCloud'
import type { PhoneVerification } from './PhoneVerification'

/** Seconds in which the phone may read the message by itself. */
const timeout = 60

export const sendCode: PhoneVerification['sendCode'] = async (phoneNumber, onVerified) => {
  // Those of an earlier code; nobody else listens to the plug-in.
  await FirebaseAuthentication.removeAllListeners()
  return new Promise<string>((resolve, reject) => {
    const start = async () => {
      await FirebaseAuthentication.addListener('phoneCodeSent', (sent) =>
        resolve(sent.verificationId),
      )
      await FirebaseAuthentication.addListener('phoneVerificationFailed', ({ message }) =>
        reject(new Error(message)),
      )
      await FirebaseAuthentication.addListener('phoneVerificationCompleted', () => {
        // Some phones are sure of the number without any message.
        resolve('')
        void signOutOfCloud()
        onVerified()
      })
      await FirebaseAuthentication.signInWithPhoneNumber({ phoneNumber, timeout })
    }
    start().catch(reject)
  })
}

export const checkCode: PhoneVerification['checkCode'] = async (verificationId, code) => {
  await FirebaseAuthentication.confirmVerificationCode({ verificationId, verificationCode: code })
  await signOutOfCloud()
}
