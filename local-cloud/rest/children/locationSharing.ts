import { refresh } from '../app/notifications'
import { ownChild, seenChild } from '../reach'
import { refuse } from '../Refusal'
import { Reply, type Routes } from '../Routes'

export const locationSharing: Routes = {
  'GET /api/device/locsharing': (call) => {
    const { sharedWith, token } = seenChild(call, call.query.text('childtoken'))
    return call.cloud.family.adults
      .filter(({ username }) => sharedWith.includes(username))
      .map((adult) => ({
        usertoken: adult.token,
        useravatar: adult.avatar,
        userfullname: adult.fullname,
        userphone: adult.phoneNumber,
        childtoken: token,
      }))
  },

  'POST /api/device/locsharing': (call) => {
    const { body, cloud } = call
    const child = ownChild(call, body.text('childtoken'))
    const tokens = body.texts('usertoken')
    const adults = cloud.family.adults.filter(({ token }) => tokens.includes(token))
    if (!tokens.length || adults.length < tokens.length) throw refuse('Unknown member')
    const names = adults.map(({ username }) => username)
    child.sharedWith = [...new Set([...child.sharedWith, ...names])]
    for (const name of names) refresh(cloud, name, 'CHILD')
    return new Reply('Shared')
  },

  /** A parent ends somebody's access, or somebody gives up the own one. */
  'DELETE /api/device/locsharing': (call) => {
    const { user, body, cloud } = call
    const token = body.text('usertoken')
    const reach = token === user.token ? seenChild : ownChild
    const child = reach(call, body.text('childtoken'))
    const member = cloud.family.adults.find((adult) => adult.token === token)
    if (!member || !child.sharedWith.includes(member.username)) throw refuse('Unknown member')
    child.sharedWith = child.sharedWith.filter((name) => name !== member.username)
    refresh(cloud, member.username, 'CHILD')
    return new Reply('No longer shared')
  },
}
