import { find, findIfPresent } from '@/core/registry'
import { isMyChild } from '@/features/children/isMyChild'
import type { PendingRelativesModel } from './records/PendingRelativesModel'
import type { Relatives } from './records/Relatives'

/** What a person is to the user who is no contact. */
export type ContactStatus = 'stranger' | 'request_sent' | 'request_received'

/**
 * What somebody is to the user. Here and below, `childToken` is that of a child in whose name a
 * parent acts: then it is what somebody is to that child.
 */
export function relationTo(
  token: string,
  childToken?: string,
): 'me' | 'my_child' | 'contact' | ContactStatus {
  if (token === find('Session').accessToken) return 'me'
  if (isMyChild(find('ChildListController').childItem(token))) return 'my_child'
  const status = relativesOf(childToken).find((one) => one.token === token)?.status
  if (status === 'APPROVED') return 'contact'
  if (status === 'ADD') return 'request_sent'
  return requestOf(token, childToken) ? 'request_received' : 'stranger'
}

/** The relation with an accepted contact, with the name and the role given to it. */
export function contactOf(token: string, childToken?: string): Relatives | undefined {
  return relativesOf(childToken).find((one) => one.token === token && one.status === 'APPROVED')
}

/** The person's open request: the one to the user, or else one to a child. */
export function requestOf(token: string, childToken?: string): PendingRelativesModel | undefined {
  const { pendingRelativeList } = find('ContactListController')
  const requests = pendingRelativeList.filter(({ requestor }) => requestor?.token === token)
  const asked = childToken ?? find('Session').accessToken
  const own = requests.find(({ requestee }) => requestee?.token === asked)
  return own ?? (childToken ? undefined : requests[0])
}

/** Call it after a change of contacts or requests. */
export async function reloadContacts(): Promise<void> {
  await Promise.all([
    findIfPresent('ContactListController')?.initData(),
    findIfPresent('ChildContactListController')?.reload(),
  ])
}

/** Includes open requests. A child's are only known while the page that lists them is open. */
export function relativesOf(childToken?: string): readonly Relatives[] {
  if (!childToken) return find('ContactListController').relativesList
  const ofChild = findIfPresent('ChildContactListController')
  return ofChild?.token === childToken ? ofChild.list : []
}
