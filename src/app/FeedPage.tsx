import { lazy, Suspense, type ComponentProps } from 'react'
import { ViewStateBusyWidget } from '@/ui/states/ViewStateBusyWidget'

const QuiroMomentsView = lazy(async () => {
  const { QuiroMomentsView: Page } = await import('@/features/moments/feed/QuiroMomentsView')
  return { default: Page }
})

/** The family feed in a tab. It loads only there, since many look at the map alone. */
export const FeedPage = (props: ComponentProps<typeof QuiroMomentsView>) => (
  <Suspense fallback={<ViewStateBusyWidget />}>
    <QuiroMomentsView {...props} />
  </Suspense>
)
