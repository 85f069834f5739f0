import { expect, test } from 'vitest'
import { memberCount } from './memberCount'

test('the last member of a group is one participant', () => {
  expect(memberCount({ memberslist: ['+1'] })).toBe('1 participant')
  expect(memberCount({ memberslist: ['+1', '+2'] })).toBe('2 participants')
})
