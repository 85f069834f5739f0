import { find } from '@/core/registry'
import { Show } from '@/ui/dialogs/Show'

/** Opens the page of the person on a card, or the profile of one who isn't among the contacts. */
export async function onContactCardPress(avatar: string, token: string): Promise<void> {
  const contacts = find('ContactListController')
  const pages = find('Navigator')
  const known = contacts.getContactInfo(token)
  if (known) {
    const page = known.isAdult === false ? '/childDetailPage' : '/contactDetailPage'
    await pages.open(page, { token, isChildEdit: false })
    return
  }
  const isAsked = contacts.addedList.some((contact) => contact.token === token)
  const pendingRequest = contacts.pendingRelativeList.find(
    ({ requestor }) => requestor?.token === token,
  )
  await pages.open('/strangerContactProfilePage', {
    status: isAsked ? 'request_sent' : pendingRequest ? 'request_received' : 'stranger',
    relative: await Show.during(() => contacts.loadContactDetail(avatar, token)),
    pendingRequest,
  })
}
