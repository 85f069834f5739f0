import { ViewStateBusyWidget } from '@/ui/states/ViewStateBusyWidget'
import { lazily } from '@/ui/page/lazily'

/** The family feed in a tab. */
export const FeedPage = lazily(
  async () => (await import('@/features/moments/feed/QuiroMomentsView')).QuiroMomentsView,
  <ViewStateBusyWidget />,
)
