import { accountOf, nameOf, phoneOf } from '../accounts'
import { notify } from '../app/notifications'
import { refuse } from '../Refusal'
import { Reply, type Routes } from '../Routes'
import { answered } from './answered'
import { requestRecord } from './requestRecord'

export const nuclearFamily: Routes = {
  'GET /api/user/getfam': ({ user, cloud: { family } }) => {
    const familytoken = family.familyOf(user)
    return family.accounts
      .filter((account) => family.familyOf(account) === familytoken)
      .map((account) => ({
        token: account.token,
        familytoken,
        name: nameOf(account),
        avatar: account.avatar,
        phone: phoneOf(account),
        isparent: account.kind === 'adult',
        isadmin: family.isHead(account, familytoken),
        username: account.username,
      }))
  },

  'GET /api/user/pendingaddfam': ({ user, cloud }) =>
    cloud.family.relations
      .asked('family', 'to', [user.username])
      .map((request) => requestRecord(cloud, request)),

  'GET /api/user/requestaddfam': ({ user, cloud }) =>
    cloud.family.relations
      .asked('family', 'from', [user.username])
      .map((request) => requestRecord(cloud, request)),

  /** The response's data is just `true`. */
  'POST /api/user/addfam': ({ user, body, cloud }) => {
    const invited = body.texts('requestee').map((token) => accountOf(cloud.family, token))
    if (invited.length === 0) throw refuse('Nobody is invited')
    for (const account of invited) {
      if (user.kind === 'child' || account.kind === 'child')
        throw refuse('Only adults can join a family')
      const [from, to] = [user.username, account.username]
      cloud.family.relations.ask({ kind: 'family', from, to })
      const message = `${nameOf(user)} invites you into the nuclear family`
      notify(cloud, { kind: 'family', from, to, message })
    }
    return new Reply('The invitation is on its way', true)
  },

  'POST /api/user/approveaddfam': (request) => {
    const { from, to } = answered(request, 'family', 'requestor', 'requestee')
    const FamilyToken = request.cloud.family.familyOf(from)
    if (to.kind === 'adult') to.familyToken = FamilyToken
    return new Reply('Welcome to the family', { FamilyToken, IsSuccess: true })
  },

  'POST /api/user/rejectaddfam': (request) => {
    answered(request, 'family', 'requestor', 'requestee')
    return new Reply('The invitation has been rejected')
  },

  'DELETE /api/user/remfam': ({ user, body, cloud: { family } }) => {
    const member = accountOf(family, body.text('token'))
    if (member.username !== body.text('username')) throw refuse('Unknown user')
    if (member.kind === 'child') throw refuse('A child belongs to its parents')
    const isHead = family.isHead(user, member.familyToken)
    if (member.familyToken !== family.familyOf(user) || !isHead || member === user)
      throw refuse('Only the administrator can do this')
    member.familyToken = `family-${member.username}`
    return new Reply(`${member.fullname} has left the family`)
  },
}
