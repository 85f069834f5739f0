import type { AddressBookEntry } from './readAddressBook'

/** A browser has no address book, so it gets one with made-up names. */
const people: [name: string, ...numbers: string[]][] = [
  ['Anna Berg', '+1 555-0001'],
  ['Ben Berg', '+1 555-0002'],
  ['Carla Stern', '+49 155 50003', '+49 30 5550003'],
  ['Dentist'],
  ['Dora from the pool', '+49 155 50004'],
  ['Grandma', '+1 555-0009'],
  ['Gus Hale', '+1 555-0007'],
  ['Kindergarten', '555 01 40'],
  ['Mr Abernathy-Winterbottom from the second floor', '(555) 0141'],
  ['Pizza', '5550142'],
  ['', '+1 555-0143'],
]

const firstNames = 'Ada Bo Cleo Dan Edda Finn Gita Hugo Ines Jon Kira Lars Mona Nils Olga Paul'
const lastNames = 'Ahorn Birke Distel Efeu Farn Ginster Hasel Iris Jasmin Klee Linde Minze Nelke'

/** With `?contacts=5000` in the page's address it has that many people, to test long lists. */
export function sampleAddressBook(): AddressBookEntry[] {
  const wanted = Number(new URLSearchParams(globalThis.location?.search).get('contacts'))
  const [first, last] = [firstNames.split(' '), lastNames.split(' ')]
  const strangers = Array.from({ length: Math.max(0, wanted - people.length) }, (_, index) => ({
    displayName: `${first[index % first.length]} ${last[index % last.length]} ${index}`,
    numbers: [`+1 556-${String(index).padStart(4, '0')}`],
  }))
  return [...people.map(([displayName, ...numbers]) => ({ displayName, numbers })), ...strangers]
}
