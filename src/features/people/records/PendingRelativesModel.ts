import { nested, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'
import { find } from '@/core/registry'
import { inOwnOrder } from '@/core/texts/inOwnOrder'
import { t } from '@/core/texts/translations'
import { Requestee } from './Requestee'

const fields = {
  requestee: nested(Requestee, 'Requestee', 0).leftOutWhenAbsent(),
  requestor: nested(Requestee, 'Requestor', 1).leftOutWhenAbsent(),
  status: text('Status', 2),
}

/** An open contact request to the user or to one of the user's children. */
export const PendingRelativesModel = record('PendingRelativesModel', fields, 14)
export type PendingRelativesModel = RecordOf<typeof fields>

/** Whether the request is to one of the user's children. */
export function kidRequest({ requestee }: PendingRelativesModel): boolean {
  return requestee?.token !== find('Session').accessToken
}

export function displayFriendRequest(request: PendingRelativesModel): string {
  const { name, phone } = request.requestor ?? {}
  const requestor = inOwnOrder(name || phone)
  return kidRequest(request)
    ? `${requestor} ${t('wants_to_add_your_child')} ${inOwnOrder(request.requestee?.name)}`
    : requestor
}

/** The tokens of requestor and requestee. */
export function sidesOf({ requestor, requestee }: PendingRelativesModel): [string, string] {
  return [requestor?.token ?? '', requestee?.token ?? '']
}

/** Compares tokens, since a reloaded list has new objects. */
export const isSameRequest = (request: PendingRelativesModel) => (other: PendingRelativesModel) =>
  sidesOf(request).join() === sidesOf(other).join()
