import type { OtpMode } from '../AuthenticateService'

/** Where a one-time code goes, and what it is for. */
export interface VerifyOtpArguments {
  phoneCode?: string
  phoneNumber?: string
  email?: string
  isPhone: boolean
  /** The right code leads to the deletion of the account. */
  isDelete: boolean
  /** A short message when absent. */
  mode?: OtpMode
}
