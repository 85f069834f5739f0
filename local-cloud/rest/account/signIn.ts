import type { Adult } from '../../family/people/Adult'
import { writeProfile } from '../../family/documents'
import type { Account } from '../../family/Family'
import type { LocalCloud } from '../../LocalCloud'
import type { Fields } from '../Fields'
import { refuse } from '../Refusal'
import { open, type Routes } from '../Routes'

export const signIn: Routes = {
  'POST /api/user/login': open(({ body, cloud }) => {
    const user = cloud.family.adults.find((adult) => adult.phoneNumber === body.text('phone'))
    if (!user?.password || user.password !== body.text('password'))
      throw refuse('Wrong number or password', 401)
    user.isloggedin = true
    user.phone = phoneOf(body)
    user.selectedtranslation = body.text('selectedtranslation', 'en')
    return { token: user.token, data: adultRecord(user) }
  }),

  'POST /api/user/logout': ({ user, cloud }) => signOut(user, cloud),
}

export function signOut(account: Account, cloud: LocalCloud) {
  account.isloggedin = false
  account.notificationToken = ''
  writeProfile(cloud.documents, account)
}

export const phoneOf = (body: Fields): Adult['phone'] => ({
  os: body.text('os'),
  osversion: body.text('osversion'),
  devicemodel: body.text('devicemodel'),
  manufacture: body.text('manufacture'),
  imei: body.text('imei'),
})

/** An adult in the server's format, without the password. */
export function adultRecord({ kind: _kind, password: _hidden, phone, ...user }: Adult) {
  return {
    ...user,
    ...phone,
    phone: { ...phone, btmac: phone.imei, phoneNumber: user.phoneNumber },
  }
}
