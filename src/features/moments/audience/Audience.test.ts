import { expect, test } from 'vitest'
import { provide } from '@/core/registry'
import { Audience } from './Audience'

const family = [{ role: 'FAMILY' }]

test.each([
  [family, 0, '0 people'],
  [family, 1, '1 user'],
  [family, 2, '2 people'],
  [[], 0, ''],
])('with the roles %j, an audience of %i is called “%s”', (roleList, count, text) => {
  provide('Posts', () => ({ roleList, getUserRoleList: async () => {} }) as never)
  provide('ContactListController', () => ({ getTotalViewNumber: () => count }) as never)
  expect(new Audience().peopleText).toBe(text)
})
