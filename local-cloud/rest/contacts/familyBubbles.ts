import type { Request } from '../../family/people/Relations'
import type { LocalCloud } from '../../LocalCloud'
import { accountOf, nameOf, phoneOf } from '../accounts'
import { notify } from '../app/notifications'
import { refuse } from '../Refusal'
import { Reply, type Routes, type SignedInRequest } from '../Routes'
import { answered } from './answered'
import { roleIn } from './roleIn'

/** Requests to become contacts and connect both families. */
export const familyBubbles: Routes = {
  'GET /api/user/getpendingfbrequest': ({ user, cloud }) =>
    cloud.family.relations.asked('bubble', 'to', [user.username]).map((request) => ({
      ...bubble(cloud, request),
      requestorphone: phoneOf(cloud.family.named(request.from)),
    })),

  'GET /api/user/getmyfbrequest': ({ user, cloud }) =>
    cloud.family.relations
      .asked('bubble', 'from', [user.username])
      .map((request) => bubble(cloud, request)),

  'POST /api/user/fbrequest': (request) => {
    const { user, body, cloud } = request
    const receiver = accountOf(cloud.family, body.text('requestee'))
    if (receiver.kind === 'child') throw refuse('Only adults can join a family')
    const [from, to] = [user.username, receiver.username]
    cloud.family.relations.ask({ kind: 'bubble', from, to, roleId: roleIn(body, 'userrole_id') })
    const message = `${nameOf(user)} would like to add your family`
    notify(cloud, { kind: 'friend', from, to, message, request: { from, to } })
    return new Reply('Your request is on its way')
  },

  'POST /api/user/approvefbrequest': (request) => {
    const { from, to } = befriended(request)
    request.cloud.family.relations.joinFamilies(from.username, to.username)
    return new Reply(`Your family and that of ${nameOf(from)} belong together now`)
  },

  'POST /api/user/approvefbnofam': (request) =>
    new Reply(`${nameOf(befriended(request).from)} is a contact now`),

  'POST /api/user/rejectfbrequest': (request) => {
    answered(request, 'bubble', 'requestor', 'requestee')
    return new Reply('The request has been rejected')
  },
}

function befriended(request: SignedInRequest) {
  const { from, to, asked } = answered(request, 'bubble', 'requestor', 'requestee')
  const role = roleIn(request.body, 'userrole_id')
  const { relations } = request.cloud.family
  relations.relate(from.username, to.username, asked.roleId, ['', ''], role)
  return { from, to }
}

function bubble(cloud: LocalCloud, { from, to, at }: Request) {
  const [sender, receiver] = [cloud.family.named(from), cloud.family.named(to)]
  return {
    requestor: sender.token,
    requestorname: nameOf(sender),
    requestoravatar: sender.avatar,
    requestee: receiver.token,
    requesteename: nameOf(receiver),
    requesteeavatar: receiver.avatar,
    status: 'ADD',
    createddate: at.toISOString(),
    lastupdatedate: at.toISOString(),
  }
}
