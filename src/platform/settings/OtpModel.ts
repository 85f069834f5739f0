import { integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** Unix time in ms until which no new code may be requested. */
  expiredDate: integer('expiredDate').orElse(0),
  verificationId: text('verificationId'),
  mobileNo: text('mobileNo'),
}

/** The one-time code that was requested last. */
export const OtpModel = record('OtpModel', fields)
export type OtpModel = RecordOf<typeof fields>
