import { find } from '@/core/registry'

const requestPages = [
  '/acceptRequestPage',
  '/acceptFBRequestPage',
  '/strangerContactProfilePage',
  '/viewNewRequests',
] as const

/**
 * Leaves the pages about an answered request for the contacts: those below, or new ones in their
 * place. Whoever has gone on to another page meanwhile stays there.
 */
export async function returnToContacts(): Promise<void> {
  const pages = find('Navigator')
  if (!requestPages.some((page) => page === pages.current)) await pages.backOver(requestPages)
  else if (pages.has('/contactListPage')) await pages.backTo('/contactListPage')
  else await pages.replaceOver(requestPages, '/contactListPage')
}
