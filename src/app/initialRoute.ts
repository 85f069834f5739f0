import { find } from '@/core/registry'

/** Where the app begins: at home, or with the choice of a language. */
export function initialRoute() {
  return find('Session').isSignedIn ? '/landingPage' : '/chooseLanguagePage'
}
