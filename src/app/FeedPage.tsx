import { lazy, Suspense, type ComponentProps } from 'react'
import { find } from '@/core/registry'
import { whenIdle } from '@/core/whenIdle'
import { userFeedBox } from '@/features/moments/momentsBoxes'
import { ViewStateBusyWidget } from '@/ui/states/ViewStateBusyWidget'

const load = () => import('@/features/moments/feed/QuiroMomentsView')

const QuiroMomentsView = lazy(async () => ({ default: (await load()).QuiroMomentsView }))

/** Whoever turns to the feed finds it ready, though the map comes first. */
export async function prepareFeed(): Promise<void> {
  await whenIdle()
  await Promise.all([load(), find('HiveHelper').getBox(userFeedBox)])
}

/** The family feed in a tab. */
export const FeedPage = (props: ComponentProps<typeof QuiroMomentsView>) => (
  <Suspense fallback={<ViewStateBusyWidget />}>
    <QuiroMomentsView {...props} />
  </Suspense>
)
