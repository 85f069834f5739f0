import type { DocumentStore } from '../document-database/DocumentStore'
import { devicePath, settingPath, subscriptionPath, userPath, users } from '../paths'
import { userNumber, type Account, type Family } from './Family'
import type { Sighting } from './samples/sightings'

const userDocument = (account: Account) => userPath(userNumber(account))

/** Fills the document database with the sample family's data. */
export function writeSampleDocuments(documents: DocumentStore, family: Family) {
  documents.setWhenAsked(users, () =>
    family.neighbours.map((one) => ({ id: userNumber(one), data: profileOf(one) })),
  )
  for (const account of family.accounts) {
    documents.set(userDocument(account), { lastSeen: Date.now() - 3_600_000 })
    writeProfile(documents, account)
    writeUnread(documents, account, family)
  }
  for (const [imei, sightings] of family.sightings) {
    const last = sightings.at(-1)
    if (last) documents.set(devicePath(imei), { ...quietDevice, ...whereabouts(last) })
  }
  for (const { imei } of family.unlinked) documents.set(devicePath(imei), quietDevice)
  for (const { imei } of family.subscriptions.list) writeSubscription(documents, imei, family)
  documents.set(settingPath('call_token'), { calltoken: 'only-our-app-may-call' })
  documents.set(settingPath('app_config'), { adult_age_threshold: 18 })
  documents.set(settingPath('ping_request'), {
    good_signal: 5,
    interval: 30,
    med_signal: 15,
  })
}

/** Writes the number of unread notifications. It is part of the number on the app's icon. */
export function writeUnread(documents: DocumentStore, account: Account, family: Family) {
  const unreadsysnotif = family.notifications.unreadOf(account.username)
  documents.merge(userDocument(account), { unreadsysnotif })
}

/** Tells parents whether a watch needs a plan. A watch that never had one has no document. */
export function writeSubscription(documents: DocumentStore, imei: string, family: Family) {
  const is_subscription_due = !family.subscriptions.isRunning(imei)
  documents.set(subscriptionPath(imei), { is_subscription_due })
}

/** Publishes an account's profile to the other users. */
export function writeProfile(documents: DocumentStore, account: Account) {
  documents.merge(userDocument(account), profileOf(account))
}

function profileOf(account: Account) {
  const { token, username, avatar, notificationToken } = account
  const profile = {
    id: token,
    username,
    phone: userNumber(account),
    avatar,
    notificationTokens: notificationToken ? [notificationToken] : [],
  }
  if (account.kind === 'adult') return { ...profile, nickname: account.fullname, isAdult: true }
  const { name: nickname, gender, height, weight } = account
  return { ...profile, nickname, isAdult: false, gender, height, weight }
}

export const whereabouts = ({ latitude, longitude, address, battery, time }: Sighting) => ({
  latitude,
  longitude,
  address,
  battery,
  islowbatt: battery < 20,
  locationaccuracy: 12.5,
  locationsource: 'GPS',
  timestampunix: String(time),
})

/** Times of the last change of each setting and of the last command. 0 means never. */
const quietDevice = {
  ischarging: false,
  isturnedoff: false,
  alarmunix: '0',
  classmodeunix: '0',
  datacallunix: '0',
  detectheartrateunix: '0',
  forbidshutdownunix: '0',
  functionlockunix: '0',
  heartratealertunix: '0',
  maxheartrateunix: '0',
  refreshlocationunix: '0',
  restartdeviceunix: '0',
  safezoneunix: '0',
  tiltwakeunix: '0',
  trackingmodeunix: '0',
  watchremovalalertunix: '0',
  whitelistunix: '0',
}
