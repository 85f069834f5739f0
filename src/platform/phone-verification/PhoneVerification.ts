import { Capacitor } from '@capacitor/core'

/** How the cloud project proves that a phone number is the user's own. */
export interface PhoneVerification {
  /**
   * Ends with the id under which the code is checked. A phone that reads the message by itself runs
   * `onVerified`, if need be without any id.
   */
  sendCode: (phoneNumber: string, onVerified: () => void) => Promise<string>
  /** Fails when the code is wrong. */
  checkCode: (verificationId: string, code: string) => Promise<void>
}

/** Its client loads when a number is first proven this way. */
export const phoneVerification = (): Promise<PhoneVerification> =>
  Capacitor.isNativePlatform() ? import('./verifyOnPhone') : import('./verifyInBrowser')

// The phone and the browser say what went wrong in words of their own.

export const isTooManyRequests = (error: unknown): boolean =>
  /too-many-requests|unusual activity/.test(String(error))

export const isLineTrouble = (error: unknown): boolean => /network|fetch/i.test(String(error))
