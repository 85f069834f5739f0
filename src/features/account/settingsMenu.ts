import type { TextKey } from '@/core/texts/TextKey'
import type { PictureName } from '@/ui/pictures/pictures'

/** An entry of the settings menu, and the page that it opens. */
export interface Settings {
  title: TextKey
  icon: PictureName
  page:
    | '/manageAccountPage'
    | '/subscriptionPage'
    | '/contactListPage'
    | '/myFamilyPage'
    | '/smartLocationPage'
}

const menu: Settings[] = [
  { title: 'my_account', icon: 'my_account', page: '/manageAccountPage' },
  { title: 'subscriptions', icon: 'subscription', page: '/subscriptionPage' },
  { title: 'my_Contact_list', icon: 'icon-contacts', page: '/contactListPage' },
  { title: 'my_nuclear_family', icon: 'my-family', page: '/myFamilyPage' },
  { title: 'smart_location', icon: 'ic_smart_location', page: '/smartLocationPage' },
]

/** Dial codes of countries where no plans are sold. */
const WITHOUT_PLANS = ['+82', '+84']
const WITHOUT_HELP_DESK = ['+886', '+81', '+82', '+84']

export function settingsMenu(phoneNumber: string, isAdult: boolean): Settings[] {
  return menu.filter(({ page }) => {
    if (page === '/subscriptionPage') return hasPlans(phoneNumber)
    return page !== '/smartLocationPage' || isAdult
  })
}

export function hasPlans(phoneNumber: string): boolean {
  return !startsWithOne(phoneNumber, WITHOUT_PLANS)
}

export function hasNoHelpDesk(phoneNumber: string): boolean {
  return startsWithOne(phoneNumber, WITHOUT_HELP_DESK)
}

const startsWithOne = (text: string, beginnings: string[]) =>
  beginnings.some((beginning) => text.startsWith(beginning))
