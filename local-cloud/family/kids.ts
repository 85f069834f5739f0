import { places } from '../town/places'

/** A watch as the server knows it; most keys are also those of its reply. */
export interface Watch {
  id: number
  imei: string
  devicemodel: string
  phonenumber: string
  btmac: string
  battery: number
  steps: number
  stepsgoal: number
  latitude: number
  longitude: number
  address: string
  /** Spelt like this by the server, too. */
  tilwake: boolean
  datacallonly: boolean
  forbidshutdown: boolean
  watchremovalalert: boolean
  heartratealert: boolean
  maxheartrate: number
  needupdate: boolean
  unitsetting: string
  launcherversion: number
  launcherversiontext: string
  distcountry: string
  country: string
  devicestatus: {
    id: number
    ischarging: boolean
    isturnedoff: boolean
    isturnedon: boolean
    islowbatt: boolean
  }
}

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

/** One of the maker's other devices. */
export interface OtherDevice {
  ID: number
  CreatedAt: string
  UpdatedAt: string
  DeletedAt: string | null
  serialnumber: string
  devicetype: 'CAMERA' | 'EARBUD' | 'FRAME' | 'MIC'
  devicemodel: string
  devicedescription: string
  additionaldescription: string
  binddate: string
  firstactivateddate: string
  ownertoken: string
  ownertype: string
  versionname: string
  versioncode: number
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
  haveactivesubscription: boolean
  selectedtranslation: string
  /** User names of adults. */
  admin: string
  parents: string[]
  /** Adults other than the administrator who may see where the child is. */
  sharedWith: string[]
  watches: Watch[]
  phone: Phone | null
  zubdevices: OtherDevice[]
}

const newWatch = (
  start: Pick<Watch, 'id' | 'imei' | 'devicemodel' | 'phonenumber' | 'battery'>,
): Watch => ({
  ...start,
  btmac: `02:00:00:00:00:${start.imei.slice(-2)}`,
  steps: 0,
  stepsgoal: 6000,
  latitude: 0,
  longitude: 0,
  address: '',
  tilwake: true,
  datacallonly: false,
  forbidshutdown: false,
  watchremovalalert: false,
  heartratealert: false,
  maxheartrate: 150,
  needupdate: false,
  unitsetting: 'Metric',
  launcherversion: 41,
  launcherversiontext: '4.1.0',
  distcountry: 'United States',
  country: 'United States',
  devicestatus: {
    id: start.id,
    ischarging: false,
    isturnedoff: false,
    isturnedon: true,
    islowbatt: false,
  },
})

/** A watch that belongs to no child, and the code that it shows once somebody wants to link it. */
export interface UnlinkedWatch extends Watch {
  code?: string
}

export const unlinkedWatches = (): UnlinkedWatch[] => [
  {
    ...newWatch({
      id: 104,
      imei: '860000000000014',
      devicemodel: 'V7',
      phonenumber: '',
      battery: 100,
    }),
    latitude: places.home.latitude,
    longitude: places.home.longitude,
  },
]

const newPhone = (imei: string, phoneNumber: string): Phone => ({
  imei,
  os: 'android',
  osversion: '15',
  manufacture: 'Pebblestone',
  devicemodel: 'P4',
  btmac: imei,
  phoneNumber,
})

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
  haveactivesubscription: Boolean(start.watches?.length),
  selectedtranslation: 'en',
  admin: 'anna.berg',
  parents: ['anna.berg', 'ben.berg'],
  sharedWith: ['ben.berg'],
  watches: [],
  phone: null,
  zubdevices: [],
  ...start,
})

export const sampleChildren = (): Child[] => [
  newChild({
    id: 11,
    username: 'mia.berg',
    name: 'Mia',
    birthdate: '2016-05-03T00:00:00+00:00',
    gendershort: 'F',
    weight: 31.5,
    height: 137,
    about: 'I can whistle with two fingers',
    interest: 'Football,Frogs',
    sharedWith: ['ben.berg', 'carla.stern'],
    education: [
      {
        id: 1,
        childid: 11,
        country: 'United States',
        city: 'Riverton',
        schoolname: 'School Lane Primary',
        startdate: '2022-09-01',
        enddate: 'now',
        startfrom: 'P1',
        classname: '4B',
      },
    ],
    watches: [
      newWatch({
        id: 101,
        imei: '860000000000011',
        devicemodel: 'V7',
        phonenumber: '+15550011',
        battery: 82,
      }),
    ],
  }),
  newChild({
    id: 12,
    username: 'leo.berg',
    name: 'Leo',
    birthdate: '2012-11-19T00:00:00+00:00',
    gendershort: 'M',
    weight: 48,
    height: 158.5,
    interest: 'Chess,Skateboards',
    phone: newPhone('phone-of-leo', '+15550012'),
  }),
  newChild({
    id: 13,
    username: 'emma.berg',
    name: 'Emma',
    birthdate: '2014-02-27T00:00:00+00:00',
    gendershort: 'F',
    weight: 38,
    height: 146,
    interest: 'Drawing',
    admin: 'ben.berg',
    sharedWith: ['anna.berg'],
    watches: [
      newWatch({
        id: 103,
        imei: '860000000000013',
        devicemodel: 'V5',
        phonenumber: '+15550013',
        battery: 46,
      }),
    ],
    phone: newPhone('phone-of-emma', '+15550023'),
    zubdevices: [
      {
        ID: 5,
        CreatedAt: '2025-06-01T08:00:00Z',
        UpdatedAt: '2025-06-01T08:00:00Z',
        DeletedAt: null,
        serialnumber: 'EB-0005',
        devicetype: 'EARBUD',
        devicemodel: 'E1',
        devicedescription: 'Earbuds',
        additionaldescription: '',
        binddate: '2025-06-01T08:00:00Z',
        firstactivateddate: '2025-06-01T08:00:00Z',
        ownertoken: 'child-emma.berg',
        ownertype: 'CHILD',
        versionname: '1.2.0',
        versioncode: 12,
      },
    ],
  }),
  newChild({
    id: 14,
    username: 'noah.berg',
    name: 'Noah',
    birthdate: '2019-08-08T00:00:00+00:00',
    gendershort: 'M',
    weight: 22,
    height: 118,
    interest: 'Dinosaurs',
  }),
]
