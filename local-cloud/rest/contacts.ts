import { userNumber, type Account } from '../family/Family'
import { roles, type Request } from '../family/Relations'
import type { LocalCloud } from '../LocalCloud'
import { accountOf, nameOf, ownUsernames, person, phoneOf, spokenFor } from './accounts'
import { Fields } from './Fields'
import { notify, refresh } from './notifications'
import { refuse } from './Refusal'
import { open, Reply, type Routes, type SignedInCall } from './Routes'

export const contacts: Routes = {
  'GET /api/role/': open(() => roles),

  /** Anybody's token gives that person as the user sees it, a child's or the own one also gives the relations. */
  'GET /api/user/rel': (call) => {
    const { user, query, cloud } = call
    const account = accountOf(cloud.family, query.text('token'))
    const { FamilyToken: _family, Relatives: _none, ...about } = contact(cloud, user, account)
    if (!ownUsernames(call).includes(account.username)) return { ...about, Relatives: [] }
    const { relations } = cloud.family
    const known = relations.tiesOf(account.username).map((tie) => tie.contact)
    const asked = relations.asked('relation', 'from', [account.username]).map(({ to }) => to)
    return {
      ...about,
      Relatives: [...known, ...asked].map((name) =>
        contact(cloud, account, cloud.family.named(name)),
      ),
    }
  },

  'POST /api/user/updaterel': (call) => {
    const { body, cloud } = call
    const { username } = spokenFor(call, body.text('token'))
    const other = accountOf(cloud.family, body.text('relatives'))
    const tie = cloud.family.relations.tie(username, other.username)
    if (!tie) throw refuse('This is none of your contacts')
    tie.alias = body.text('alias')
    tie.roleId = roleIn(body, 'userroleid', tie.roleId)
    return new Reply('The contact has been saved')
  },

  'DELETE /api/user/deleterel': (call) => {
    const { body, cloud } = call
    const { username } = spokenFor(call, body.text('token'))
    const other = accountOf(cloud.family, body.text('relatives'))
    body.flag('deleteChat')
    if (!cloud.family.relations.tie(username, other.username))
      throw refuse('This is none of your contacts')
    cloud.family.relations.part(username, other.username)
    refresh(cloud, other.username, 'CONTACT')
    return new Reply('The contact has been removed')
  },

  'GET /api/user/search': (call) => {
    const { query, cloud } = call
    const searcher = spokenFor(call, query.text('token'))
    const key = query.text('key').trim().toLowerCase()
    const found = cloud.family.accounts.filter((account) =>
      [account.username, nameOf(account), phoneOf(account)].some((text) =>
        text.toLowerCase().includes(key),
      ),
    )
    return found.map((account) => ({ ...match(cloud, searcher, account), HavePassword: true }))
  },

  'GET /api/user/searchphone': (call) => {
    const { query, cloud } = call
    const searcher = spokenFor(call, query.text('token'))
    const numbers = new Set(query.text('key').split(','))
    return cloud.family.adults
      .filter(({ phoneNumber }) => numbers.has(phoneNumber))
      .map((account) => match(cloud, searcher, account))
  },

  /** Friends of friends whom the user doesn't know yet. */
  'GET /api/user/contactrecom': ({ user, cloud }) => {
    const { relations } = cloud.family
    const friends = relations.tiesOf(user.username).map((tie) => tie.contact)
    return cloud.family.adults
      .filter((one) => one !== user && !isKnown(cloud, user, one))
      .map((one) => {
        const shared = friends.filter((friend) => relations.tie(friend, one.username))
        return {
          token: one.token,
          username: one.username,
          name: one.fullname,
          avatar: one.avatar,
          mutualdetails: shared.map((name) => {
            const friend = cloud.family.named(name)
            return {
              mutualavatar: friend.avatar,
              mutualname: nameOf(friend),
              mutualtoken: friend.token,
            }
          }),
          mutualfriend: shared.length,
        }
      })
      .filter(({ mutualfriend }) => mutualfriend > 0)
  },

  'GET /api/user/pendingrel': (call) =>
    call.cloud.family.relations.asked('relation', 'to', ownUsernames(call)).map(({ from, to }) => ({
      Requestee: person(call.cloud.family.named(to)),
      Requestor: person(call.cloud.family.named(from)),
      Status: 'ADD',
    })),

  'POST /api/user/addrelnew': (call) => {
    const { body, cloud } = call
    const main = new Fields(body.values.mainrequestor as Record<string, unknown>, false)
    const sender = spokenFor(call, main.text('usertoken'))
    const receiver = accountOf(cloud.family, body.text('relatives'))
    if (sender === receiver || isKnown(cloud, sender, receiver))
      throw refuse('You know each other already')
    const children = ((body.values.addrequestor ?? []) as Record<string, unknown>[]).map((one) => {
      const child = new Fields(one, false)
      return {
        username: spokenFor(call, child.text('usertoken')).username,
        roleId: roleIn(child, 'userroleid'),
        isLocationShared: child.flag('islocationshared'),
      }
    })
    const from = sender.username
    const to = receiver.username
    const [roleId, alias] = [roleIn(main, 'userroleid'), main.text('alias')]
    cloud.family.relations.ask({ kind: 'relation', from, to, roleId, alias, children })
    if (body.has('prechat')) writePreChat(cloud, sender, receiver, body.text('prechat'))
    const message = `${nameOf(sender)} would like to add ${receiver.kind === 'child' ? nameOf(receiver) : 'you'}`
    for (const reader of receiver.kind === 'child' ? receiver.parents : [to])
      notify(cloud, { kind: 'friend', from, to: reader, message, request: { from, to } })
    return new Reply('Your request is on its way')
  },

  'POST /api/user/approverel': (call) => {
    const { from, to, request } = answered(call, 'relation', 'token', 'relatives')
    const { body, cloud } = call
    const { relations } = cloud.family
    const aliases: [string, string] = [request.alias, body.text('alias')]
    relations.relate(
      from.username,
      to.username,
      request.roleId,
      aliases,
      roleIn(body, 'userroleid'),
    )
    for (const { username, roleId, isLocationShared } of request.children) {
      relations.relate(username, to.username, roleId)
      const child = cloud.family.children.find((one) => one.username === username)
      if (isLocationShared) child?.sharedWith.push(to.username)
    }
    refresh(cloud, from.username, 'CONTACT')
    return new Reply(`${nameOf(from)} is a contact now`)
  },

  'POST /api/user/rejectrel': (call) => {
    answered(call, 'relation', 'token', 'relatives')
    return new Reply('The request has been rejected')
  },

  'DELETE /api/user/deleterelrequest': (call) => {
    const { body, cloud } = call
    const from = spokenFor(call, body.text('token')).username
    const to = accountOf(cloud.family, body.text('relatives')).username
    if (!cloud.family.relations.take({ kind: 'relation', from, to }))
      throw refuse('This request has been answered already')
    return new Reply('The request has been withdrawn')
  },

  'GET /api/user/getpendingfbrequest': ({ user, cloud }) =>
    cloud.family.relations.asked('bubble', 'to', [user.username]).map((request) => ({
      ...bubble(cloud, request),
      requestorphone: phoneOf(cloud.family.named(request.from)),
    })),

  'GET /api/user/getmyfbrequest': ({ user, cloud }) =>
    cloud.family.relations
      .asked('bubble', 'from', [user.username])
      .map((request) => bubble(cloud, request)),

  'POST /api/user/fbrequest': (call) => {
    const { user, body, cloud } = call
    const receiver = accountOf(cloud.family, body.text('requestee'))
    if (receiver.kind === 'child') throw refuse('Only adults can join a family')
    const [from, to] = [user.username, receiver.username]
    cloud.family.relations.ask({ kind: 'bubble', from, to, roleId: roleIn(body, 'userrole_id') })
    const message = `${nameOf(user)} would like to add your family`
    notify(cloud, { kind: 'friend', from, to, message, request: { from, to } })
    return new Reply('Your request is on its way')
  },

  'POST /api/user/approvefbrequest': (call) => {
    const { from, to } = befriended(call)
    if (from.kind === 'adult' && to.kind === 'adult') to.familyToken = from.familyToken
    return new Reply(`You belong to the family of ${nameOf(from)} now`)
  },

  'POST /api/user/approvefbnofam': (call) =>
    new Reply(`${nameOf(befriended(call).from)} is a contact now`),

  'POST /api/user/rejectfbrequest': (call) => {
    answered(call, 'bubble', 'requestor', 'requestee')
    return new Reply('The request has been rejected')
  },
}

/** Takes the request that the user answers; the body names its two sides. */
export function answered(
  call: SignedInCall,
  kind: Request['kind'],
  fromKey: string,
  toKey: string,
  child?: string,
) {
  const { body, cloud } = call
  const from = accountOf(cloud.family, body.text(fromKey))
  const to = spokenFor(call, body.text(toKey))
  const asked = { kind, from: from.username, to: to.username, child }
  const request = cloud.family.relations.take(asked)
  if (!request) throw refuse('This request is no longer open')
  return { from, to, request }
}

function befriended(call: SignedInCall) {
  const { from, to, request } = answered(call, 'bubble', 'requestor', 'requestee')
  const role = roleIn(call.body, 'userrole_id')
  const { relations } = call.cloud.family
  relations.relate(from.username, to.username, request.roleId, ['', ''], role)
  refresh(call.cloud, from.username, 'CONTACT')
  return { from, to }
}

function roleIn(fields: Fields, key: string, fallback = 1): number {
  const id = fields.number(key, fallback)
  if (!roles.some((role) => role.id === id)) throw refuse('Unknown role')
  return id
}

/** Whether the two are related, or one has asked the other. */
function isKnown(cloud: LocalCloud, one: Account, other: Account): boolean {
  const { relations } = cloud.family
  const names = [one.username, other.username]
  return (
    Boolean(relations.tie(one.username, other.username)) ||
    relations.requests.some(
      ({ kind, from, to }) => kind === 'relation' && names.includes(from) && names.includes(to),
    )
  )
}

/** A person as `owner` sees it. */
function contact(cloud: LocalCloud, owner: Account, other: Account) {
  const { family } = cloud
  const tie = family.relations.tie(owner.username, other.username)
  const [asked] = family.relations.requests.filter(
    ({ kind, from, to }) => kind === 'relation' && from === owner.username && to === other.username,
  )
  const roleId = tie?.roleId ?? asked?.roleId ?? null
  const familyToken = family.familyOf(other)
  return {
    ...person(other),
    RoleID: roleId,
    Role: roles.find(({ id }) => id === roleId)?.role ?? '',
    Status: tie ? 'APPROVED' : asked ? 'ADD' : '',
    Username: other.username,
    Alias: tie?.alias ?? asked?.alias ?? '',
    IsFamilyRelated: familyToken === family.familyOf(owner),
    IsParent: family.children.some(({ parents }) => parents.includes(other.username)),
    IsAdmin: family.heads.get(familyToken) === other.username,
    FamilyToken: familyToken,
    Relatives: null,
    IsAdult: other.kind === 'adult',
  }
}

const match = (cloud: LocalCloud, searcher: Account, account: Account) => ({
  username: account.username,
  fullname: nameOf(account),
  role: account.kind === 'adult' ? 'PARENT' : 'KID',
  HaveRelation: isKnown(cloud, searcher, account),
  token: account.token,
  phone: phoneOf(account),
  avatar: account.avatar,
})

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

/** The first message opens a room of its own, in which the two can talk before the answer. */
function writePreChat(cloud: LocalCloud, sender: Account, receiver: Account, text: string) {
  const [from, to] = [userNumber(sender), userNumber(receiver)]
  const room = `${from}-${to}`
  const timestamp = Date.now()
  cloud.documents.set(['prod', 'prod', 'prechat', room], { timestamp })
  cloud.documents.set(['prod', 'prod', 'prechat', room, room, String(timestamp)], {
    from,
    to,
    timestamp,
    content: Buffer.from(text).toString('base64'),
    type: 0,
    sd: false,
    rd: false,
    sname: nameOf(sender),
    isReply: false,
    replyToMsgDoc: null,
    isForward: false,
  })
}
