import { accountOf, nameOf } from '../accounts'
import { Reply, type Routes } from '../Routes'

/** People whose moments a user has hidden. */
export const hiddenPeople: Routes = {
  'GET /api/article/reportuser': ({ user, cloud: { family } }) =>
    family.relations.hidden
      .filter(({ by }) => by === user.username)
      .map(({ whom }) => {
        const hidden = family.named(whom)
        return {
          reportbyavatar: user.avatar,
          reportbyname: nameOf(user),
          reportbytoken: user.token,
          reporteduseravatar: hidden.avatar,
          reportedusername: nameOf(hidden),
          reportedusertoken: hidden.token,
        }
      }),

  /** Hides a person's posts from the user's children only, or from the user as well. */
  'POST /api/article/reportuser': (request) => {
    const { user, body, cloud } = request
    const whom = accountOf(cloud.family, body.text('reportuser')).username
    const isForKidsOnly = body.flag('kidonly', false)
    body.flag('adultandkid', false)
    const { relations } = cloud.family
    relations.hidden = relations.hidden.filter(
      (one) => one.by !== user.username || one.whom !== whom,
    )
    relations.hidden.push({ by: user.username, whom, isForKidsOnly })
    return new Reply('These moments are hidden now')
  },

  'DELETE /api/article/reportuser': ({ user, body, cloud: { family } }) => {
    const whom = accountOf(family, body.text('reportuser')).username
    family.relations.hidden = family.relations.hidden.filter(
      (one) => one.by !== user.username || one.whom !== whom,
    )
    return new Reply('These moments are shown again')
  },
}
