import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { SharedPreferences } from '@/platform/settings/SharedPreferences'

const KEYS = ['CapacitorStorage._access_token', 'CapacitorStorage.has_traces']

/** The windows of a browser share one account: signing in or out in one of them does it in all. */
export function followOtherWindows(): void {
  window.addEventListener('storage', ({ key }) => {
    if (KEYS.includes(key ?? '')) inBackground('followOtherWindows', follow())
  })
}

async function follow(): Promise<void> {
  const stored = await SharedPreferences.open()
  const token = stored.text('_access_token')
  // A reload in the middle of a sign-out would do the same work once more.
  const isSigningOut = token === '' && stored.flag('has_traces')
  // The same token is written again with every change of the profile, and a reload loses what was typed.
  if (!isSigningOut && token !== find('Session').accessToken) location.reload()
}
