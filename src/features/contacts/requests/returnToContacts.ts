import { find } from '@/core/registry'

const requestPages = [
  '/acceptRequestPage',
  '/acceptFBRequestPage',
  '/strangerContactProfilePage',
  '/viewNewRequests',
] as const

/**
 * Closes the pages about an answered request and shows the contact list, which opens if it isn't below.
 * If the user has moved on to another page meanwhile, that page stays.
 */
export async function returnToContacts(): Promise<void> {
  const pages = find('Navigator')
  if (!requestPages.some((page) => page === pages.current)) await pages.backOver(requestPages)
  else if (pages.has('/contactListPage')) await pages.backTo('/contactListPage')
  else await pages.replaceOver(requestPages, '/contactListPage')
}
