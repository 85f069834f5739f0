import { integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** Epoch milliseconds until which no new code may be asked for. */
  expiredDate: integer('expiredDate').orElse(0),
  verificationId: text('verificationId'),
  mobileNo: text('mobileNo'),
}

/** The one-time code that was asked for last. */
export const OtpModel = record('OtpModel', fields)
export type OtpModel = RecordOf<typeof fields>
