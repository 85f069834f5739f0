import { places } from '../../town/places'
import { newChild, type Child, type Phone } from '../people/Child'
import { newWatch, type UnlinkedWatch } from '../people/Watch'

const newPhone = (imei: string, phoneNumber: string): Phone => ({
  imei,
  os: 'android',
  osversion: '15',
  manufacture: 'Pebblestone',
  devicemodel: 'P4',
  btmac: imei,
  phoneNumber,
})

/** A child in Singapore, with a watch that can have a plan. */
const newTan = (id: number, name: string, gendershort: 'M' | 'F', devicemodel: string): Child => {
  const imei = `8600000000000${id}`
  const watch = newWatch({ id: 100 + id, imei, devicemodel, phonenumber: '', battery: 70 })
  return newChild({
    id,
    username: `${name.toLowerCase()}.tan`,
    name,
    birthdate: '2015-10-10T00:00:00+00:00',
    gendershort,
    weight: 33,
    height: 140,
    interest: 'Kites',
    admin: 'mei.tan',
    parents: ['mei.tan'],
    sharedWith: [],
    watches: [{ ...watch, distcountry: 'Singapore', country: 'Singapore' }],
  })
}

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
    interest: 'Football|Frogs',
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
    interest: 'Chess|Skateboards',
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
  newTan(21, 'Kai', 'M', 'V7'),
  newTan(22, 'Lin', 'F', 'Q8+'),
  newTan(23, 'Jun', 'M', 'V7'),
]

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
