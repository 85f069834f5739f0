import { refresh } from '../app/notifications'
import { ownChild, seenChild } from '../reach'
import { refuse } from '../Refusal'
import { Reply, type Routes } from '../Routes'

export const locationSharing: Routes = {
  'GET /api/device/locsharing': (request) => {
    const { sharedWith, token } = seenChild(request, request.query.text('childtoken'))
    return request.cloud.family.adults
      .filter(({ username }) => sharedWith.includes(username))
      .map((adult) => ({
        usertoken: adult.token,
        useravatar: adult.avatar,
        userfullname: adult.fullname,
        userphone: adult.phoneNumber,
        childtoken: token,
      }))
  },

  'POST /api/device/locsharing': (request) => {
    const { body, cloud } = request
    const child = ownChild(request, body.text('childtoken'))
    const tokens = body.texts('usertoken')
    const adults = cloud.family.adults.filter(({ token }) => tokens.includes(token))
    if (!tokens.length || adults.length < tokens.length) throw refuse('Unknown member')
    const names = adults.map(({ username }) => username)
    child.sharedWith = [...new Set([...child.sharedWith, ...names])]
    for (const name of names) refresh(cloud, name, 'CHILD')
    return new Reply('Shared')
  },

  /** Parents can end anybody's access. Others can only give up their own. */
  'DELETE /api/device/locsharing': (request) => {
    const { user, body, cloud } = request
    const token = body.text('usertoken')
    const reach = token === user.token ? seenChild : ownChild
    const child = reach(request, body.text('childtoken'))
    const member = cloud.family.adults.find((adult) => adult.token === token)
    if (!member || !child.sharedWith.includes(member.username)) throw refuse('Unknown member')
    child.sharedWith = child.sharedWith.filter((name) => name !== member.username)
    refresh(cloud, member.username, 'CHILD')
    return new Reply('No longer shared')
  },
}
