import type { Request } from '../family/Relations'
import type { LocalCloud } from '../LocalCloud'
import { accountOf, nameOf, person, phoneOf } from './accounts'
import { answered } from './contacts'
import { notify, refresh } from './notifications'
import { ownChild } from './reach'
import { refuse } from './Refusal'
import { Reply, type Routes, type SignedInCall } from './Routes'

/** The family, and who administers its children. */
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
        isadmin: family.heads.get(familytoken) === account.username,
        username: account.username,
      }))
  },

  'GET /api/user/pendingaddfam': ({ user, cloud }) =>
    cloud.family.relations
      .asked('family', 'to', [user.username])
      .map((request) => sides(cloud, request)),

  'GET /api/user/requestaddfam': ({ user, cloud }) =>
    cloud.family.relations
      .asked('family', 'from', [user.username])
      .map((request) => sides(cloud, request)),

  /** The data is a bare true. */
  'POST /api/user/addfam': ({ user, body, cloud }) => {
    const invited = body.texts('requestee').map((token) => accountOf(cloud.family, token))
    if (invited.length === 0) throw refuse('Nobody is invited')
    for (const account of invited) {
      if (account.kind === 'child') throw refuse('Only adults can join a family')
      const [from, to] = [user.username, account.username]
      cloud.family.relations.ask({ kind: 'family', from, to })
      const message = `${nameOf(user)} invites you into the nuclear family`
      notify(cloud, { kind: 'family', from, to, message })
    }
    return new Reply('The invitation is on its way', true)
  },

  'POST /api/user/approveaddfam': (call) => {
    const { from, to } = answered(call, 'family', 'requestor', 'requestee')
    const FamilyToken = call.cloud.family.familyOf(from)
    if (to.kind === 'adult') to.familyToken = FamilyToken
    return new Reply('Welcome to the family', { FamilyToken, IsSuccess: true })
  },

  'POST /api/user/rejectaddfam': (call) => {
    answered(call, 'family', 'requestor', 'requestee')
    return new Reply('The invitation has been rejected')
  },

  'DELETE /api/user/remfam': ({ user, body, cloud: { family } }) => {
    const member = accountOf(family, body.text('token'))
    if (member.username !== body.text('username')) throw refuse('Unknown user')
    if (member.kind === 'child') throw refuse('A child belongs to its parents')
    const head = family.heads.get(member.familyToken)
    if (member.familyToken !== family.familyOf(user) || head !== user.username || member === user)
      throw refuse('Only the administrator can do this')
    member.familyToken = `family-${member.username}`
    return new Reply(`${member.fullname} has left the family`)
  },

  'GET /api/user/listchildtransfer': ({ user, cloud }) =>
    cloud.family.relations.asked('transfer', 'from', [user.username]).map((request) => {
      const { Phone: _none, ...Child } = person(cloud.family.named(request.child!))
      return { Child, ...sides(cloud, request) }
    }),

  'POST /api/user/requestchildtransfer': (call) => {
    const { user, body, cloud } = call
    const child = ownChild(call, body.text('childtoken'))
    if (child.admin !== user.username) throw refuse('Only the administrator can do this')
    const receiver = accountOf(cloud.family, body.text('tousertoken'))
    if (receiver.kind === 'child' || receiver === user) throw refuse('Choose another adult')
    const request = { from: user.username, to: receiver.username, child: child.username }
    cloud.family.relations.ask({ kind: 'transfer', ...request })
    const message = `${nameOf(user)} asks you to administer ${child.name}`
    notify(cloud, { kind: 'transfer', from: request.from, to: request.to, message, request })
    return new Reply('Your request is on its way')
  },

  'POST /api/user/delrequestchildtransfer': ({ user, body, cloud: { family } }) => {
    const to = accountOf(family, body.text('tousertoken')).username
    const child = accountOf(family, body.text('childtoken')).username
    if (!family.relations.take({ kind: 'transfer', from: user.username, to, child }))
      throw refuse('This request has been answered already')
    return new Reply('The request has been withdrawn')
  },

  'POST /api/user/approvechildtransfer': (call) => {
    const { from, to, child } = answeredTransfer(call)
    child.admin = to.username
    if (!child.parents.includes(to.username)) child.parents.push(to.username)
    refresh(call.cloud, from.username, 'CHILD')
    return new Reply(`You administer ${child.name} now`)
  },

  'POST /api/user/rejectchildtransfer': (call) => {
    answeredTransfer(call)
    return new Reply('The request has been rejected')
  },
}

function answeredTransfer(call: SignedInCall) {
  const child = call.cloud.family.child(call.body.text('childtoken'))
  if (!child) throw refuse('Unknown child')
  const keys = ['fromusertoken', 'tousertoken'] as const
  return { ...answered(call, 'transfer', ...keys, child.username), child }
}

const sides = (cloud: LocalCloud, { from, to }: Request) => ({
  Requestee: person(cloud.family.named(to)),
  Requestor: person(cloud.family.named(from)),
  Status: 'ADD',
})
