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
      await FirebaseAuthentication.addListener('phoneVerificationCompleted', ({ user }) => {
        void signOutOfCloud()
        // This may be a late message to the number that the user entered before.
        if (endOf(user?.phoneNumber) !== endOf(phoneNumber)) return
        // Some phones verify the number without a text message.
        resolve('')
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

/** The last digits of a number. The cloud project may write its beginning in another way. */
const endOf = (number?: string | null) => number?.replaceAll(/\D/g, '').slice(-7)
