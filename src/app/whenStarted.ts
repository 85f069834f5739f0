import { when } from 'mobx'
import { find } from '@/core/registry'
import { whenIdle } from '@/core/whenIdle'

/** For work that must not delay the children's first appearance on the map. */
export async function whenStarted(): Promise<void> {
  // The phone only seems idle while the response is pending.
  await when(() => find('ChildListController').viewState !== 'busy')
  await whenIdle()
}
