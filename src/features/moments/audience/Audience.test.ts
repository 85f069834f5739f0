import { expect, test } from 'vitest'
import { provide } from '@/core/registry'
import { Audience } from './Audience'

test.each([
  [0, '0 people'],
  [1, '1 user'],
  [2, '2 people'],
])('an audience of %i', (count, text) => {
  provide('Posts', () => ({ roleList: [], getUserRoleList: async () => {} }) as never)
  provide('ContactListController', () => ({ getTotalViewNumber: () => count }) as never)
  expect(new Audience().peopleText).toBe(text)
})
