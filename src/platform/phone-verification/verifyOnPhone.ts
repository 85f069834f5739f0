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
        if (!isSame(user?.phoneNumber, phoneNumber)) return
        // Some phones verify the number without a text message.
        resolve('')
        onVerified()
      })
      await FirebaseAuthentication.signInWithPhoneNumber({ phoneNumber, timeout })
    }
    start().catch(reject)
  })
}

export const checkCode: PhoneVerification['checkCode'] = async (
  verificationId,
  verificationCode,
  phoneNumber,
) => {
  const code = { verificationId, verificationCode }
  const { user } = await FirebaseAuthentication.confirmVerificationCode(code)
  await signOutOfCloud()
  if (!isSame(user?.phoneNumber, phoneNumber)) throw new Error('This code is for another number.')
}

/**
 * The plug-in's events don't say which request they belong to, so a late one may be about the number
 * that the user entered before. The cloud project may write the beginning of a number in another way.
 */
function isSame(verified: string | null | undefined, entered: string): boolean {
  const endOf = (number: string) => number.replaceAll(/\D/g, '').slice(-7)
  return endOf(verified ?? '') === endOf(entered)
}
