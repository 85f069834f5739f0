import { expect, test } from 'vitest'
import { find } from '@/core/registry'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { provideContacts } from './feature'

test('the roles are sorted by id', async () => {
  await signedInApp()
  provideContacts()
  const roles = await find('RoleListController').roleList()
  expect(roles.length).toBeGreaterThan(1)
  expect(roles).toEqual(roles.toSorted((a, b) => a.id! - b.id!))
})
