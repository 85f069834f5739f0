import { FirebaseAuthentication } from '@capacitor-firebase/authentication'
import { signOutOfCloud } from '../signOutOfCloud'
import type { PhoneVerification } from './PhoneVerification'

/** Seconds in which the phone may read the message by itself. */
const timeout = 60

export const sendCode: PhoneVerification['sendCode'] = async (phoneNumber, onVerified) => {
  // Removes the listeners of an earlier code. Nothing else listens to the plug-in.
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
        // Some phones verify the number without a text message.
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
