import { spokenFor } from '../accounts'
import { refuse } from '../Refusal'
import { open, Reply, type Routes } from '../Routes'
import { adultRecord, phoneOf } from './signIn'

/** Accounts of other providers with which users can sign in. */
export const linkedAccounts: Routes = {
  'POST /api/user/loginacc': open(({ body, cloud }) => {
    const linked = cloud.family.linkedAccounts.find(
      ({ type, id }) => type === body.text('accounttype') && id === body.text('accountid'),
    )
    const adult = cloud.family.adults.find(({ username }) => username === linked?.username)
    if (!adult) throw refuse('This account is linked to nobody')
    adult.isloggedin = true
    adult.phone = phoneOf(body)
    return { token: adult.token, data: adultRecord(adult) }
  }),

  'GET /api/user/linkedacc': (request) => {
    const user = spokenFor(request, request.query.text('usertoken'))
    return request.cloud.family.linkedAccounts
      .filter(({ username }) => username === user.username)
      .map(({ type, id, email, at }, index) => ({
        ID: index + 1,
        CreatedAt: at.toISOString(),
        UpdatedAt: at.toISOString(),
        DeletedAt: null,
        usertoken: user.token,
        usertype: 'PARENT',
        accounttype: type,
        accountid: id,
        accountemail: email,
        accountavatar: '',
      }))
  },

  'POST /api/user/linkedacc': (request) => {
    const { body, cloud } = request
    const { family } = cloud
    const { username } = spokenFor(request, body.text('usertoken'))
    const [type, id] = [body.text('accounttype'), body.text('accountid')]
    if (family.linkedAccounts.some((one) => one.type === type && one.id === id))
      throw refuse('This account is linked already')
    const email = body.text('accountemail')
    family.linkedAccounts.push({ username, type, id, email, at: new Date() })
    return new Reply('The account is linked')
  },

  'DELETE /api/user/linkedacc': (request) => {
    const { body, cloud } = request
    const { family } = cloud
    const { username } = spokenFor(request, body.text('usertoken'))
    const [type, id] = [body.text('accounttype'), body.text('accountid')]
    const index = family.linkedAccounts.findIndex(
      (one) => one.username === username && one.type === type && one.id === id,
    )
    if (index < 0) throw refuse('This account is not linked')
    family.linkedAccounts.splice(index, 1)
    return new Reply('The account is no longer linked')
  },
}
