import { find, findIfPresent } from '@/core/registry'
import { isMyChild } from './isMyChild'
import type { PendingRelativesModel } from './records/PendingRelativesModel'
import type { Relatives } from './records/Relatives'

/** The relation to a person who isn't a contact. */
export type ContactStatus = 'stranger' | 'request_sent' | 'request_received'

/**
 * A person's relation to the user or, with `childToken`, to a child for whom a parent acts.
 * `childToken` means the same in the functions below.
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

/**
 * The record of an accepted contact, with the alias and role given to it. Undefined for other people.
 */
export function contactOf(token: string, childToken?: string): Relatives | undefined {
  return relativesOf(childToken).find((one) => one.token === token && one.status === 'APPROVED')
}

/** The open request from this person: one to the user or, if there is none, to a child. */
export function requestOf(token: string, childToken?: string): PendingRelativesModel | undefined {
  const { pendingRelativeList } = find('ContactRequests')
  const requests = pendingRelativeList.filter(({ requestor }) => requestor?.token === token)
  const asked = childToken ?? find('Session').accessToken
  const own = requests.find(({ requestee }) => requestee?.token === asked)
  return own ?? (childToken ? undefined : requests[0])
}

/**
 * Includes people to whom a request is open. A child's contacts are only known while the page that
 * lists them is open.
 */
export function relativesOf(childToken?: string): readonly Relatives[] {
  if (!childToken) return find('ContactListController').relativesList
  const ofChild = findIfPresent('ChildContactListController')
  return ofChild?.token === childToken ? ofChild.list : []
}
