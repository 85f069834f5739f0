import { writeUnread } from '../../family/documents'
import type { Account } from '../../family/Family'
import { kinds, type Notification } from '../../family/people/Notifications'
import type { LocalCloud } from '../../LocalCloud'
import type { Position } from '../../town/ground'
import { nameOf, phoneOf } from '../accounts'
import { mediaAddress } from '../mediaAddress'
import { Reply, type Routes, type SignedInRequest } from '../Routes'

export const notifications: Routes = {
  'GET /api/notif': ({ user, query, cloud }) => {
    const { notifications: news } = cloud.family
    const size = query.number('pagesize', 10)
    const start = (query.number('pagenum', 1) - 1) * size
    return {
      data: news
        .of(user.username)
        .slice(start, start + size)
        .map((one) => notificationRecord(cloud, one)),
      unreadCount: news.unreadOf(user.username),
    }
  },

  /** Changes one notification by its id, or all. */
  'PUT /api/notif/': (request) => {
    const isRead = request.body.flag('isread')
    for (const one of named(request)) one.isRead = isRead
    writeUnread(request.cloud.documents, request.user, request.cloud.family)
  },

  'DELETE /api/notif/': (request) => {
    request.cloud.family.notifications.remove(named(request))
    writeUnread(request.cloud.documents, request.user, request.cloud.family)
    return new Reply('The notifications have been cleared')
  },
}

type News = Parameters<LocalCloud['family']['notifications']['add']>[0]

/** Adds a notification, updates the number on the app's icon and sends a push message. */
export function notify(cloud: LocalCloud, news: News): void {
  const { family, documents, push } = cloud
  family.notifications.add(news)
  writeUnread(documents, family.named(news.to), family)
  const data = {
    ...(news.kind === 'friend' && { type: 'Add Friend Notif' }),
    ...(news.post !== undefined && { articleid: String(news.post) }),
    ...(news.kind === 'safeZone' && news.place && placeTexts(news.place)),
  }
  const title = nameOf(family.named(news.from))
  push.send(news.to, { data, notification: { title, body: news.message } })
}

/** Push messages can carry only texts. */
const placeTexts = ({ latitude, longitude }: Position) => ({
  latitude: String(latitude),
  longitude: String(longitude),
})

/** Tells a user's phone to load a list again. */
export function refresh(cloud: LocalCloud, username: string, list: 'CONTACT' | 'CHILD'): void {
  cloud.push.send(username, { data: { key: `REFRESH_${list}_LIST` } })
}

/**
 * Tells everybody who sees the contacts of the `changed` users to load them again, except the user who
 * has changed them.
 */
export function refreshContacts({ user, cloud }: SignedInRequest, ...changed: string[]): void {
  const parents = cloud.family.children
    .filter(({ username }) => changed.includes(username))
    .flatMap((child) => child.parents)
  for (const username of new Set([...changed, ...parents]))
    if (username !== user.username) refresh(cloud, username, 'CONTACT')
}

/** Tells phones to reload the lists with an account that is about to be deleted. */
export function tellOfDeletion(request: SignedInRequest, account: Account): void {
  const { user, cloud } = request
  const { relations } = cloud.family
  refreshContacts(request, ...relations.tiesOf(account.username).map(({ contact }) => contact))
  if (account.kind === 'adult') return
  for (const username of new Set([...account.parents, ...account.sharedWith]))
    if (username !== user.username) refresh(cloud, username, 'CHILD')
}

function named({ user, body, cloud }: SignedInRequest): Notification[] {
  const own = cloud.family.notifications.of(user.username)
  return body.has('notifid') ? own.filter(({ id }) => String(id) === body.text('notifid')) : own
}

function notificationRecord(cloud: LocalCloud, one: Notification) {
  const { family } = cloud
  const [sender, receiver] = [family.named(one.from), family.named(one.to)]
  const person = (username: string) => {
    const account = family.named(username)
    const { avatar, token } = account
    return { name: nameOf(account), phone: phoneOf(account), avatar, token }
  }
  const { request, place } = one
  const sides = request && {
    requestee: person(request.to),
    requestor: person(request.from),
    status: 'ADD',
  }
  const post = one.post === undefined ? undefined : family.moments.post(one.post)
  return {
    id: one.id,
    sender: sender.username,
    receiver: receiver.username,
    notif_token: receiver.notificationToken,
    status: 'SENT',
    notif_type_id: kinds[one.kind],
    message: one.message,
    notif_date: one.at.toISOString(),
    displayedavatar: sender.avatar,
    isread: one.isRead,
    data: post && {
      articleid: post.id,
      images: post.items.map(({ path }) => mediaAddress(cloud, path)),
      taggeravatar: sender.avatar,
    },
    ...(one.kind === 'emergency' && {
      emergencydata: {
        message: one.message,
        receiverusername: receiver.username,
        senderusername: sender.username,
        latitude: place?.latitude,
        longitude: place?.longitude,
      },
    }),
    ...(request && !request.child && { addrel: sides }),
    ...(request?.child && {
      childtransfer: {
        ...sides,
        // For a child, the user name takes the place of the phone number.
        child: { ...person(request.child), phone: request.child },
      },
    }),
    ...(one.kind === 'safeZone' && { safezonedata: place }),
    notification_type: '',
  }
}
