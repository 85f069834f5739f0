import type { OtpMode } from '@/features/account/AuthenticateService'

/** Where to send a one-time code, and what it is for. */
export interface VerifyOtpArguments {
  phoneCode?: string
  phoneNumber?: string
  email?: string
  isPhone: boolean
  /** Whether the right code leads to the deletion of the account. */
  isDelete: boolean
  /** A text message if undefined. */
  mode?: OtpMode
}
