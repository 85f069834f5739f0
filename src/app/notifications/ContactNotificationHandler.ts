import { find, findIfPresent } from '@/core/registry'
import type { Childtransfer } from '@/features/children/records/Childtransfer'
import type { NotificationListItem } from '@/features/notifications/records/NotificationListItem'
import { showPage } from './showPage'

/** Opens what a notification about relations asks the user to answer. */
export const ContactNotificationHandler = {
  async addFriend({ message, addrel }: NotificationListItem): Promise<void> {
    if (message === undefined || message.includes('nuclear')) return
    const { requestee, requestor } = addrel ?? {}

    const { dataList: requests } = await find('ContactService').getPendingRelatives()
    const request = requests.find(
      (one) => one.requestee?.name === requestee?.name && one.requestor?.name === requestor?.name,
    )
    if (request) {
      await showPage('/acceptRequestPage', request)
      return
    }

    // Perhaps one of the user's children was asked.
    const child =
      requestee?.token && findIfPresent('ChildListController')?.childItem(requestee.token)
    if (child && child.token)
      await showPage('/childContactPage', { token: child.token, username: child.username ?? '' })
    else await find('Navigator').open('/contactListPage')
  },

  async childTransfer({ child, requestor }: Childtransfer): Promise<void> {
    await showPage('/acceptChildTransferPage', {
      requestorName: requestor?.name,
      requestorToken: requestor?.token,
      requestorPhone: requestor?.phone,
      requestorAvatar: requestor?.avatar,
      childName: child?.name,
      childAvatar: child?.avatar,
      // The server sends a child's user name in the place of its number.
      childUsername: child?.phone,
      childToken: child?.token,
    })
  },
}
