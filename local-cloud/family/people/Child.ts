import type { Watch } from './Watch'

export interface Phone {
  imei: string
  os: string
  osversion: string
  manufacture: string
  devicemodel: string
  btmac: string
  phoneNumber: string
}

export interface Education {
  id: number
  childid: number
  country: string
  city: string
  schoolname: string
  startdate: string
  enddate: string
  startfrom: string
  classname: string
}

export interface Child {
  kind: 'child'
  id: number
  token: string
  username: string
  name: string
  avatar: string
  birthdate: string
  gender: string
  gendershort: 'M' | 'F'
  weight: number
  height: number
  about: string
  interest: string
  education: Education[]
  notificationToken: string
  isloggedin: boolean
  selectedtranslation: string
  /** User name of the adult who administers the child. */
  admin: string
  parents: string[]
  /** User names of adults who may see where the child is, besides the administrator. */
  sharedWith: string[]
  watches: Watch[]
  phone: Phone | null
}

type ChildStart = Pick<
  Child,
  'id' | 'username' | 'name' | 'birthdate' | 'gendershort' | 'weight' | 'height' | 'interest'
> &
  Partial<Child>

export const newChild = (start: ChildStart): Child => ({
  kind: 'child',
  token: `child-${start.username}`,
  avatar: '',
  gender: start.gendershort === 'M' ? 'Boy' : 'Girl',
  about: '',
  education: [],
  notificationToken: '',
  isloggedin: Boolean(start.watches?.length || start.phone),
  selectedtranslation: 'en',
  admin: 'anna.berg',
  parents: ['anna.berg', 'ben.berg'],
  sharedWith: ['ben.berg'],
  watches: [],
  phone: null,
  ...start,
})
