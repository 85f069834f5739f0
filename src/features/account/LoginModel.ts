import { anyText, nested } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { UserModel } from '@/platform/settings/UserModel'

const fields = {
  token: anyText('token'),
  data: nested(UserModel, 'data'),
}

/** The response when an adult signs in: the access token and the user. */
export const LoginModel = record('LoginModel', fields)
export type LoginModel = RecordOf<typeof fields>
