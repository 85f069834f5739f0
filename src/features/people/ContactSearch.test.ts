import { expect, onTestFinished, test } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { find, provide } from '@/core/registry'
import { documentsIn } from '@/platform/documents/testing/documentsIn'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { ContactSearch } from './ContactSearch'
import { providePeople } from './feature'

const namesIn = (sections: ReturnType<ContactSearch['locShareContactList']>) =>
  sections.map(({ type, contacts }) => [type, contacts.map(({ name }) => name)])

test('groups the accepted contacts by role, searches them and leaves out acquaintances', async () => {
  const { cloud } = await signedInApp()
  provide('Documents', () => documentsIn(cloud))
  providePeople()
  onTestFinished(() => accountScope.close())
  cloud.family.relations.relate('anna.berg', 'gus.hale', 4)
  await find('ContactListController').refreshList()
  const search = new ContactSearch()
  const adults = [
    ['Family', ['Ben Berg', 'Greta Falk']],
    ['Friends', ['Carla Stern']],
  ]
  expect(search.contactList.map(({ id }) => id)).toEqual([1, 2, 4])
  expect(namesIn(search.locShareContactList([]))).toEqual(adults)
  expect(namesIn(search.locShareContactList(['adult-carla.stern']))).toEqual(adults.slice(0, 1))

  for (const text of ['FALK', 'grandma']) {
    search.searchContacts(text)
    expect(search.contactList.flatMap(({ contacts }) => contacts)).toHaveLength(1)
  }
  search.searchContacts('nobody')
  expect(search.contactList).toEqual([])
  // The page below keeps its own search.
  expect(new ContactSearch().contactList).toHaveLength(3)
})
