import { newAdult, type Adult } from '../people/Adult'

const firstNames =
  'Ada Amir Bea Carl Cleo Dan Edda Eli Finn Gwen Hugo Ida Ines Jan Joy Kai Lena Lou Max Nora Omar Pia Rosa Sam Tess'
const lastNames =
  'Abel Blum Chen Diaz Ek Frey Grau Haas Iwu Jung Kern Lang Moor Nagy Ott Park Quist Rossi Silva Toth'

/** The people of the family's street. They appear only in a group chat. */
export const sampleNeighbours = (count: number): Adult[] => {
  const names = lastNames
    .split(' ')
    .flatMap((last) => firstNames.split(' ').map((first) => [first, last] as const))
  return names.slice(0, count).map(([first, last], index) => {
    const username = `${first}.${last}`.toLowerCase()
    return newAdult({
      id: 1000 + index,
      username,
      fullname: `${first} ${last}`,
      phoneNumber: `+1555${1000 + index}`,
      password: `${username}-likes-tea`,
      country: 'United States',
      birthdate: '1980-03-03T00:00:00+00:00',
      about: 'Lives on Linden Street',
    })
  })
}
