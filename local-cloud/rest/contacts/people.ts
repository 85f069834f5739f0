import type { Account } from '../../family/Family'
import type { LocalCloud } from '../../LocalCloud'
import { nameOf, phoneOf, spokenFor } from '../accounts'
import type { Routes } from '../Routes'

/** People that the user could add. */
export const people: Routes = {
  'GET /api/user/search': (request) => {
    const { query, cloud } = request
    const searcher = spokenFor(request, query.text('token'))
    const key = query.text('key').trim().toLowerCase()
    const found = cloud.family.accounts.filter((account) =>
      [account.username, nameOf(account), phoneOf(account)].some((text) =>
        text.toLowerCase().includes(key),
      ),
    )
    return found.map((account) => ({
      ...match(cloud, searcher, account),
      HavePassword: account.kind === 'child' || account.password !== '',
    }))
  },

  'GET /api/user/searchphone': (request) => {
    const { query, cloud } = request
    const searcher = spokenFor(request, query.text('token'))
    const numbers = new Set(query.text('key').split(','))
    return cloud.family.adults
      .filter(({ phoneNumber }) => numbers.has(phoneNumber))
      .map((account) => match(cloud, searcher, account))
  },

  /** Friends of friends who aren't contacts yet. */
  'GET /api/user/contactrecom': ({ user, cloud }) => {
    const { relations } = cloud.family
    const friends = relations.tiesOf(user.username).map((tie) => tie.contact)
    return cloud.family.adults
      .filter((one) => one !== user && !relations.isKnown(user.username, one.username))
      .filter(({ username }) => relations.asked('bubble', 'from', [username]).length === 0)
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
}

const match = (cloud: LocalCloud, searcher: Account, account: Account) => ({
  username: account.username,
  fullname: nameOf(account),
  role: account.kind === 'adult' ? 'PARENT' : 'KID',
  HaveRelation: cloud.family.relations.isKnown(searcher.username, account.username),
  token: account.token,
  phone: phoneOf(account),
  avatar: account.avatar,
})
