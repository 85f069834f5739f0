import { find } from '@/core/registry'

/** The pages that ask for a new child's profile. */
export type ProfilePage = '/childDetailsPage' | '/scanCreateChildProfile'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The page to open once the e-mail address is verified. */
    '/registerParentsEmail': ProfilePage
  }
}

/**
 * Opens the page for a new child's profile. A parent without a verified e-mail address is asked for one
 * first.
 */
export async function describeChild(page: ProfilePage): Promise<void> {
  if (find('Session').userModel?.isemailverified) await find('Navigator').open(page)
  else await find('Navigator').open('/registerParentsEmail', page)
}
