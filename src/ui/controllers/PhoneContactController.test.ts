import { expect, test } from 'vitest'
import { reachable } from './PhoneContactController'

test('a person has the first number, without spaces and hyphens, and is left out if there is none', () => {
  const contacts = reachable([
    { displayName: 'Grandma', numbers: ['001 555-00 09', '1'] },
    { displayName: 'Dentist', numbers: [] },
    { displayName: 'Baker', numbers: ['', '+1 555'] },
    { numbers: ['(555) 0141'] },
  ])
  expect(contacts).toEqual([{ displayName: 'Grandma', phone: '+15550009' }, { phone: '(555)0141' }])
})
