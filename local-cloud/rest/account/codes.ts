import { refuse } from '../Refusal'
import { open, Reply, type Routes } from '../Routes'

const ways: Record<number, string> = { 1: 'SMS', 2: 'voice call', 3: 'WhatsApp' }

/** Codes that prove who owns a phone number or e-mail address. */
export const codes: Routes = {
  'POST /api/user/otpemail': ({ body, cloud }) => {
    cloud.codes.send(body.text('email'), 'e-mail', body.number('otplength'))
    return new Reply('The code is on its way')
  },

  'POST /api/user/otpverify': ({ user, body, cloud }) => {
    const email = body.text('email')
    if (!cloud.codes.take(cloud.codes.idFor(email), body.text('otp'))) throw refuse('Wrong code')
    if (user.kind === 'adult') Object.assign(user, { email, isemailverified: true })
    return new Reply('The e-mail address is yours')
  },

  /** The response's data is the id for checking the code. */
  'POST /api/etc/sendotp': open(({ query, cloud }) => {
    const way = ways[query.number('mode')]
    if (!way) throw refuse('Unknown way to send a code')
    return cloud.codes.send(query.text('phonenum'), way)
  }),

  /** The response's data says whether the code is right. */
  'GET /api/etc/sendotp': open(
    ({ query, cloud }) =>
      cloud.codes.take(query.text('sid'), query.text('otpcode')) === query.text('phonenum'),
  ),
}
