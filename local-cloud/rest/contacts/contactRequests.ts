import { writeFirstWords } from '../../chat/firstWords'
import { accountOf, nameOf, ownUsernames, spokenFor } from '../accounts'
import { notify, refreshContacts } from '../app/notifications'
import { Fields } from '../Fields'
import { refuse } from '../Refusal'
import { Reply, type Routes } from '../Routes'
import { answered } from './answered'
import { requestRecord } from './requestRecord'
import { roleIn } from './roleIn'

export const contactRequests: Routes = {
  'GET /api/user/pendingrel': (request) =>
    request.cloud.family.relations
      .asked('relation', 'to', ownUsernames(request))
      .map((asked) => requestRecord(request.cloud, asked)),

  'POST /api/user/addrelnew': (request) => {
    const { body, cloud } = request
    const main = new Fields(body.values.mainrequestor as Record<string, unknown>, false)
    const sender = spokenFor(request, main.text('usertoken'))
    const receiver = accountOf(cloud.family, body.text('relatives'))
    if (sender === receiver || cloud.family.relations.isKnown(sender.username, receiver.username))
      throw refuse('You know each other already')
    const children = ((body.values.addrequestor ?? []) as Record<string, unknown>[]).map((one) => {
      const child = new Fields(one, false)
      return {
        username: spokenFor(request, child.text('usertoken')).username,
        roleId: roleIn(child, 'userroleid'),
        isLocationShared: child.flag('islocationshared'),
      }
    })
    const from = sender.username
    const to = receiver.username
    const [roleId, alias] = [roleIn(main, 'userroleid'), main.text('alias')]
    cloud.family.relations.ask({ kind: 'relation', from, to, roleId, alias, children })
    if (body.has('prechat'))
      writeFirstWords(cloud.documents, sender, receiver, body.text('prechat'))
    const message = `${nameOf(sender)} would like to add ${receiver.kind === 'child' ? nameOf(receiver) : 'you'}`
    for (const reader of receiver.kind === 'child' ? receiver.parents : [to])
      notify(cloud, { kind: 'friend', from, to: reader, message, request: { from, to } })
    return new Reply('Your request is on its way')
  },

  'POST /api/user/approverel': (request) => {
    const { from, to, asked } = answered(request, 'relation', 'token', 'relatives')
    const { body, cloud } = request
    const { relations } = cloud.family
    const aliases: [string, string] = [asked.alias, body.text('alias')]
    relations.relate(from.username, to.username, asked.roleId, aliases, roleIn(body, 'userroleid'))
    for (const { username, roleId, isLocationShared } of asked.children) {
      relations.relate(username, to.username, roleId)
      const child = cloud.family.children.find((one) => one.username === username)
      if (isLocationShared) child?.sharedWith.push(to.username)
    }
    const whose = to.kind === 'child' ? ` of ${nameOf(to)}` : ''
    return new Reply(`${nameOf(from)} is a contact${whose} now`)
  },

  'POST /api/user/rejectrel': (request) => {
    answered(request, 'relation', 'token', 'relatives')
    return new Reply('The request has been rejected')
  },

  'DELETE /api/user/deleterelrequest': (request) => {
    const { body, cloud } = request
    const from = spokenFor(request, body.text('token')).username
    const to = accountOf(cloud.family, body.text('relatives')).username
    if (!cloud.family.relations.take({ kind: 'relation', from, to }))
      throw refuse('This request has been answered already')
    refreshContacts(request, from, to)
    return new Reply('The request has been withdrawn')
  },
}
