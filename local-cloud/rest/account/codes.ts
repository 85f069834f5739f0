import { randomUUID } from 'node:crypto'
import type { LocalCloud } from '../../LocalCloud'
import { refuse } from '../Refusal'
import { open, Reply, type Routes } from '../Routes'

/** Proofs that a number or an e-mail address is somebody's own. */
export const codes: Routes = {
  'POST /api/user/otpemail': ({ body, cloud }) => {
    const email = body.text('email')
    keepCode(cloud, email, email, body.number('otplength'))
    return new Reply('The code is on its way')
  },

  'POST /api/user/otpverify': ({ user, body, cloud }) => {
    const email = body.text('email')
    if (cloud.family.codes.get(email) !== body.text('otp')) throw refuse('Wrong code')
    cloud.family.codes.delete(email)
    if (user.kind === 'adult') Object.assign(user, { email, isemailverified: true })
    return new Reply('The e-mail address is yours')
  },

  /** The data is the id under which the code is checked. */
  'POST /api/etc/sendotp': open(({ query, cloud }) => {
    if (![1, 2, 3].includes(query.number('mode'))) throw refuse('Unknown way to send a code')
    const sid = randomUUID()
    const phone = query.text('phonenum')
    keepCode(cloud, phone, `${phone} ${sid}`)
    return sid
  }),

  'GET /api/etc/sendotp': open(({ query, cloud: { family } }) => {
    const phone = query.text('phonenum')
    const request = `${phone} ${query.text('sid')}`
    if (family.codes.get(request) !== query.text('otpcode')) throw refuse('Wrong code')
    family.codes.delete(request)
    family.codes.set(`proven ${phone}`, '')
  }),
}

/** The last digits of the number, so that somebody who tries the app by hand knows them, too. */
function keepCode(cloud: LocalCloud, to: string, request: string, length = 6): void {
  const digits = to.replace(/\D/g, '').padStart(length, '0')
  cloud.family.codes.set(request, digits.slice(-length))
}
