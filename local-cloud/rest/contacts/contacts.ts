import type { Account } from '../../family/Family'
import { roles } from '../../family/people/Relations'
import type { LocalCloud } from '../../LocalCloud'
import { accountOf, ownUsernames, person, spokenFor } from '../accounts'
import { refreshContacts } from '../app/notifications'
import { refuse } from '../Refusal'
import { open, Reply, type Routes } from '../Routes'
import { roleIn } from './roleIn'

export const contacts: Routes = {
  'GET /api/role/': open(() => roles),

  /**
   * Returns the person with this token, as the user sees them. Only the user and their children come
   * with their contacts.
   */
  'GET /api/user/rel': (request) => {
    const { user, query, cloud } = request
    const account = accountOf(cloud.family, query.text('token'))
    const { FamilyToken: _family, Relatives: _none, ...about } = contact(cloud, user, account)
    if (!ownUsernames(request).includes(account.username)) return { ...about, Relatives: [] }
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

  'POST /api/user/updaterel': (request) => {
    const { body, cloud } = request
    const { username } = spokenFor(request, body.text('token'))
    const other = accountOf(cloud.family, body.text('relatives'))
    const tie = cloud.family.relations.tie(username, other.username)
    if (!tie) throw refuse('This is none of your contacts')
    tie.alias = body.text('alias')
    tie.roleId = roleIn(body, 'userroleid', tie.roleId)
    return new Reply('The contact has been saved')
  },

  'DELETE /api/user/deleterel': (request) => {
    const { body, cloud } = request
    const { username } = spokenFor(request, body.text('token'))
    const other = accountOf(cloud.family, body.text('relatives'))
    const deleteChat = body.flag('deleteChat')
    if (!cloud.family.relations.tie(username, other.username))
      throw refuse('This is none of your contacts')
    cloud.family.relations.part(username, other.username)
    if (deleteChat) cloud.chatRooms.remove(username, other.username)
    refreshContacts(request, username, other.username)
    return new Reply('The contact has been removed')
  },
}

/** A person as `owner` sees them. */
function contact(cloud: LocalCloud, owner: Account, other: Account) {
  const { family } = cloud
  const tie = family.relations.tie(owner.username, other.username)
  const [asked] = family.relations.requests.filter(
    ({ kind, from, to }) => kind === 'relation' && from === owner.username && to === other.username,
  )
  const roleId = tie?.roleId ?? asked?.roleId ?? null
  const familyToken = family.familyOf(other)
  const isSameFamily = familyToken === family.familyOf(owner)
  return {
    ...person(other),
    RoleID: roleId,
    Role: roles.find(({ id }) => id === roleId)?.role ?? '',
    Status: tie ? 'APPROVED' : asked ? 'ADD' : '',
    Username: other.username,
    Alias: tie?.alias ?? asked?.alias ?? '',
    IsFamilyRelated: tie?.isFamilyRelated || isSameFamily,
    IsParent: family.children.some(({ parents }) => parents.includes(other.username)),
    IsAdmin: isSameFamily && family.isHead(other, familyToken),
    FamilyToken: familyToken,
    Relatives: null,
    IsAdult: other.kind === 'adult',
  }
}
