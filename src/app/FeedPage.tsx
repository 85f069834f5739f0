import { useEffect, useState, type ComponentProps, type ComponentType } from 'react'
import { inBackground } from '@/core/inBackground'
import type { QuiroMomentsView } from '@/features/moments/feed/QuiroMomentsView'
import { ViewStateBusyWidget } from '@/ui/states/ViewStateBusyWidget'

type Props = ComponentProps<typeof QuiroMomentsView>

/** The family feed in a tab. */
export function FeedPage(props: Props) {
  const [Page, setPage] = useState<ComponentType<Props>>()
  useEffect(() => {
    const load = async () => {
      const { QuiroMomentsView } = await import('@/features/moments/feed/QuiroMomentsView')
      setPage(() => QuiroMomentsView)
    }
    inBackground('FeedPage', load())
  }, [])
  return Page ? <Page {...props} /> : <ViewStateBusyWidget />
}
