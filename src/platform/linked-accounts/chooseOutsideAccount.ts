import { Capacitor } from '@capacitor/core'
import { reportError } from '@/core/reportError'
import type { ChooseAccount } from './OutsideAccount'

/**
 * Lets the user choose an account at another company, without staying signed in there. A failure counts
 * as cancelled.
 */
export const chooseOutsideAccount: ChooseAccount = async (maker) => {
  try {
    const { choose } = Capacitor.isNativePlatform()
      ? await import('./chooseOnPhone')
      : await import('./chooseInBrowser')
    const account = await choose(maker)
    return account?.id ? account : undefined
  } catch (error) {
    reportError('chooseOutsideAccount', error)
    return undefined
  }
}
