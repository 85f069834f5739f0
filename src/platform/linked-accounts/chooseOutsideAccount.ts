import { Capacitor } from '@capacitor/core'
import { reportError } from '@/core/reportError'
import type { ChooseAccount } from './OutsideAccount'

/** Asks who the user is elsewhere. The app stays signed in nowhere, and a failure is a "no". */
export const chooseOutsideAccount: ChooseAccount = async (maker) => {
  try {
    const { choose } = Capacitor.isNativePlatform()
      ? await import('./chooseOnPhone')
      : await import('./chooseInBrowser')
    const account = await choose(maker)
    return account?.id ? account : undefined
  } catch (error) {
    reportError('linkedAccounts', error)
    return undefined
  }
}
