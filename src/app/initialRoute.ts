import { find } from '@/core/registry'

/** The first page: home, or the choice of a language. */
export function initialRoute() {
  return find('Session').isSignedIn ? '/landingPage' : '/chooseLanguagePage'
}
