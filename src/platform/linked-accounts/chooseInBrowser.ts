import { environment } from '../environment'
import type { ChooseAccount, OutsideAccount } from './OutsideAccount'

const LOOK_AGAIN = 300

/** Opens a page in a popup window, which sends the account with `postMessage`. */
export const choose: ChooseAccount = async (maker) => {
  const address = new URL(environment('LINKED_ACCOUNTS_URL'))
  address.searchParams.set('maker', maker)
  address.searchParams.set('for', location.origin)
  const page = window.open(address, 'linked-account', 'popup,width=420,height=600')
  return page ? answerOf(page, address.origin) : undefined
}

function answerOf(page: Window, origin: string): Promise<OutsideAccount | undefined> {
  return new Promise((resolve) => {
    const end = (account?: OutsideAccount) => {
      clearInterval(looking)
      window.removeEventListener('message', hear)
      page.close()
      resolve(account)
    }
    const hear = (event: MessageEvent<OutsideAccount>) => {
      if (event.source === page && event.origin === origin) end(event.data)
    }
    // There is no event when the user closes the window.
    const looking = setInterval(() => page.closed && end(), LOOK_AGAIN)
    window.addEventListener('message', hear)
  })
}
