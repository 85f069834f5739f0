import type { Account, Family } from '../family/Family'
import type { Child } from '../family/kids'
import { ownChild, seenChild } from './reach'
import { refuse } from './Refusal'
import { Reply, type Routes } from './Routes'

export const children: Routes = {
  'GET /api/user/child': ({ user, query, cloud }) => {
    const all = cloud.family.childrenOf(user)
    const size = query.number('pageSize', 10)
    const start = (query.number('pageNum', 1) - 1) * size
    return {
      listItem: all
        .slice(start, start + size)
        .map((child) => childRecord(child, user, cloud.family)),
      totalItem: all.length,
    }
  },

  'GET /api/user/child/detail': (call) =>
    childRecord(seenChild(call, call.query.text('token')), call.user, call.cloud.family),

  /** The number of the child's watch or phone. */
  'POST /api/user/child/setphone': (call) => {
    const { body } = call
    const { watches, phone } = ownChild(call, body.text('token'))
    const number = body.text('phone')
    if (!/^\+\d[\d ()-]{4,20}$/.test(number)) throw refuse('This is no phone number')
    const imei = body.text('imei')
    const watch = watches.find((one) => one.imei === imei)
    if (body.text('deviceType') === 'WATCH' && watch) watch.phonenumber = number
    else if (body.text('deviceType') === 'PHONE' && phone?.imei === imei) phone.phoneNumber = number
    else throw refuse('Unknown device')
    return new Reply('The phone number has been saved')
  },

  /** Only the administrator may; the child's watches are free for another child. */
  'DELETE /api/user/child/': (call) => {
    const { user, body, cloud } = call
    const child = ownChild(call, body.text('token'))
    if (child.admin !== user.username) throw refuse('Only the administrator can do this')
    if (!['', child.username].includes(body.text('username'))) throw refuse('Unknown child')
    for (const watch of child.watches) cloud.family.unlink(child, watch)
    cloud.family.children = cloud.family.children.filter((one) => one !== child)
    cloud.family.forget(child.username)
    return new Reply('The account has been deleted')
  },
}

/** A child as this user's reply carries it. */
export function childRecord(child: Child, user: Account, family: Family) {
  const {
    kind: _kind,
    admin,
    parents,
    sharedWith,
    watches,
    selectedtranslation: _own,
    ...record
  } = child
  const adults = (names: string[]) =>
    family.adults
      .filter(({ username }) => names.includes(username))
      .map(({ id, username, email, fullname, phoneNumber, notificationToken, token, avatar }) => ({
        admin: {
          id,
          username,
          email,
          fullname,
          phoneNumber,
          notificationToken,
          userToken: token,
          avatar,
        },
        parent: { id, username, email, fullname, phoneNumber },
      }))
  return {
    ...record,
    password: '',
    devices: watches,
    parents: adults(parents).map(({ parent }) => parent),
    childadmin: adults([admin])[0]?.admin ?? null,
    islocsharing: sharedWith.includes(user.username),
  }
}
