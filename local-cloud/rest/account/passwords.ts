import { spokenFor } from '../accounts'
import { refuse } from '../Refusal'
import { open, Reply, type Routes } from '../Routes'

export const passwords: Routes = {
  /** For forgotten passwords. A code has proven the phone number before. */
  'PUT /api/user/password': open(({ body, cloud }) => {
    const phone = body.text('phone')
    const adult = cloud.family.adults.find(({ phoneNumber }) => phoneNumber === phone)
    if (!adult) throw refuse('Nobody has this number')
    if (!cloud.codes.takeProof(phone)) throw refuse('Please ask for a code first')
    adult.password = body.text('newpassword')
    return new Reply('The password has been changed')
  }),

  'PUT /api/user/updatepassword': (request) => {
    const { body } = request
    const user = spokenFor(request, body.text('usertoken'))
    if (user.kind !== 'adult' || user.password !== body.text('oldpassword'))
      throw refuse('The old password is wrong')
    user.password = body.text('newpassword')
    return new Reply('The password has been changed')
  },
}
