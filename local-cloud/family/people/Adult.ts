export interface Adult {
  kind: 'adult'
  id: number
  token: string
  username: string
  fullname: string
  phoneNumber: string
  password: string
  email: string
  avatar: string
  about: string
  birthdate: string
  country: string
  familyToken: string
  notificationToken: string
  isloggedin: boolean
  isemailverified: boolean
  issingpassverified: boolean
  selectedtranslation: string
  /** The phone that signed in last. */
  phone: { os: string; osversion: string; devicemodel: string; manufacture: string; imei: string }
}

type AdultStart = Pick<
  Adult,
  'id' | 'username' | 'fullname' | 'phoneNumber' | 'password' | 'country' | 'birthdate' | 'about'
>

/**
 * Accounts start signed in with a fixed token, so that an open browser stays signed in when the cloud
 * restarts.
 */
export const newAdult = (start: AdultStart): Adult => ({
  ...start,
  kind: 'adult',
  token: `adult-${start.username}`,
  email: `${start.username}@example.com`,
  avatar: '',
  familyToken: `family-${start.username}`,
  notificationToken: '',
  isloggedin: true,
  isemailverified: true,
  issingpassverified: false,
  selectedtranslation: 'en',
  phone: { os: 'android', osversion: '', devicemodel: '', manufacture: '', imei: '' },
})
