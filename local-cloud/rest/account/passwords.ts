import { spokenFor } from '../accounts'
import { refuse } from '../Refusal'
import { open, Reply, type Routes } from '../Routes'

export const passwords: Routes = {
  /** The phone's code has been checked before. */
  'PUT /api/user/password': open(({ body, cloud }) => {
    const phone = body.text('phone')
    const adult = cloud.family.adults.find(({ phoneNumber }) => phoneNumber === phone)
    if (!adult) throw refuse('Nobody has this number')
    if (!cloud.codes.takeProof(phone)) throw refuse('Please ask for a code first')
    adult.password = body.text('newpassword')
    return new Reply('The password has been changed')
  }),

  'PUT /api/user/updatepassword': (call) => {
    const { body } = call
    const user = spokenFor(call, body.text('usertoken'))
    if (user.kind !== 'adult' || user.password !== body.text('oldpassword'))
      throw refuse('The old password is wrong')
    user.password = body.text('newpassword')
    return new Reply('The password has been changed')
  },
}
