import { newAdult, type Adult } from '../people/Adult'

/** People around the family: relatives, friends of friends, and some who would like to be. */
const acquaintances = [
  ['greta.falk', 'Greta Falk', '+15550009', 'Grandmother of four, champion of none'],
  ['dora.lind', 'Dora Lind', '+4915550004', 'Swims in every lake'],
  ['emil.roth', 'Emil Roth', '+15550005', 'Father of a goalkeeper'],
  ['fay.moss', 'Fay Moss', '+15550006', 'Aunt, baker, early bird'],
  ['gus.hale', 'Gus Hale', '+15550007', 'Coach of the frogs'],
  ['hana.sato', 'Hana Sato', '+15550008', 'Plays the cello next door'],
  ['ivy.lane', 'Ivy Lane', '+15550010', 'Librarian with loud shoes'],
] as const

export const sampleAdults = (): Adult[] => [
  newAdult({
    id: 1,
    username: 'anna.berg',
    fullname: 'Anna Berg',
    phoneNumber: '+15550001',
    password: 'anna-likes-tea',
    country: 'United States',
    birthdate: '1986-04-12T00:00:00+00:00',
    about: 'Gardener, mother of four',
  }),
  {
    ...newAdult({
      id: 2,
      username: 'ben.berg',
      fullname: 'Ben Berg',
      phoneNumber: '+15550002',
      password: 'ben-likes-trains',
      country: 'United States',
      birthdate: '1984-09-30T00:00:00+00:00',
      about: 'Always late, always with cake',
    }),
    familyToken: 'family-anna.berg',
  },
  newAdult({
    id: 3,
    username: 'carla.stern',
    fullname: 'Carla Stern',
    phoneNumber: '+4915550003',
    password: 'carla-likes-maps',
    country: 'Germany',
    birthdate: '1988-01-21T00:00:00+00:00',
    about: 'Next door, second floor',
  }),
  ...acquaintances.map(([username, fullname, phoneNumber, about], index) =>
    newAdult({
      id: 4 + index,
      username,
      fullname,
      phoneNumber,
      password: `${username}-likes-tea`,
      country: phoneNumber.startsWith('+49') ? 'Germany' : 'United States',
      birthdate: '1985-06-15T00:00:00+00:00',
      about,
    }),
  ),
  newAdult({
    id: 20,
    username: 'mei.tan',
    fullname: 'Mei Tan',
    phoneNumber: '+6555500020',
    password: 'mei-likes-rain',
    country: 'Singapore',
    birthdate: '1987-07-07T00:00:00+00:00',
    about: 'Three children, three watches',
  }),
  // Has no password and signs in with a linked account.
  newAdult({
    id: 21,
    username: 'ivo.hahn',
    fullname: 'Ivo Hahn',
    phoneNumber: '+4915550021',
    password: '',
    country: 'Germany',
    birthdate: '1991-11-11T00:00:00+00:00',
    about: 'Forgets every password',
  }),
]
