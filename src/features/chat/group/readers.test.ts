import { expect, test } from 'vitest'
import { audienceOf, readersOf } from './readers'

const message = { from: 'ann', timestamp: 100 }

test.each([
  [
    'open now, left since, and left before',
    { ann: true, ben: false, mia: 101, leo: 100 },
    'ben mia',
  ],
  ['no visit yet', { ann: true }, ''],
  // Joining counts as a visit, but earlier messages aren't visible to new members.
  ['joined later', { ben: 500, 'ben-joinedOn': 500, mia: true, 'mia-joinedOn': 100 }, 'mia'],
])('readers of a message: %s', (_, data, readers) => {
  const memberslist = ['ann', 'ben', 'mia', 'leo']
  expect(readersOf(message, { data, memberslist }).join(' ')).toBe(readers)
})

test('the audience of a message are the other members of that time, even if its sender has left', () => {
  const data = { 'leo-joinedOn': 200 }
  expect(audienceOf(message, { data, memberslist: ['ann', 'ben', 'leo'] })).toEqual(['ben'])
  expect(audienceOf(message, { data, memberslist: ['ben', 'mia', 'leo'] })).toEqual(['ben', 'mia'])
})
