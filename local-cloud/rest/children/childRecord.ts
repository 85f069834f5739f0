import type { Child } from '../../family/people/Child'
import type { Account, Family } from '../../family/Family'

/** A child in the server's format, as `user` sees it. */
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
    haveactivesubscription: watches.some(({ imei }) => family.subscriptions.isRunning(imei)),
    zubdevices: family.otherDevices.filter(({ ownertoken }) => ownertoken === child.token),
    parents: adults(parents).map(({ parent }) => parent),
    childadmin: adults([admin])[0]?.admin ?? null,
    islocsharing: sharedWith.includes(user.username),
  }
}

/** A child in the format of a signed-in user. */
export function childUser(child: Child) {
  const { id, token, username, name, avatar, notificationToken, isloggedin, phone } = child
  const { weight, height, about } = child
  return {
    id,
    token,
    username,
    email: '',
    fullname: name,
    phoneNumber: phone?.phoneNumber ?? '',
    avatar,
    notificationToken,
    os: phone?.os ?? '',
    osversion: phone?.osversion ?? '',
    devicemodel: phone?.devicemodel ?? '',
    manufacture: phone?.manufacture ?? '',
    imei: phone?.imei ?? '',
    isloggedin,
    isemailverified: false,
    issingpassverified: false,
    name,
    weight,
    height,
    phone,
    familyToken: '',
    about,
  }
}
