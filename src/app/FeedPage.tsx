import { useEffect, useState, type ComponentProps, type ComponentType } from 'react'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import type { QuiroMomentsView } from '@/features/moments/feed/QuiroMomentsView'
import { userFeedBox } from '@/features/moments/momentsBoxes'
import { prepareImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { ViewStateBusyWidget } from '@/ui/states/ViewStateBusyWidget'
import { whenStarted } from './whenStarted'

type Props = ComponentProps<typeof QuiroMomentsView>

/** Posts that fit on a screen. */
const SEEN_AT_FIRST = 2

let loaded: ComponentType<Props> | undefined

async function load(): Promise<ComponentType<Props>> {
  loaded ??= (await import('@/features/moments/feed/QuiroMomentsView')).QuiroMomentsView
  return loaded
}

/** Loads the feed in the background, so that it opens at once. */
export async function prepareFeed(): Promise<void> {
  await whenStarted()
  const [{ values: posts }] = await Promise.all([find('HiveHelper').getBox(userFeedBox), load()])
  for (const { postitem } of posts.slice(0, SEEN_AT_FIRST)) {
    const [item] = postitem ?? []
    // A video is too large to load in advance, so take its thumbnail.
    const picture = item?.itemtype === 'VIDEO' ? item.itemthumbnail : item?.itemurl
    if (picture) prepareImage(picture)
  }
}

/** The family feed in a tab. Unlike React's `lazy`, it draws at once if its code has loaded. */
export function FeedPage(props: Props) {
  const [Page, setPage] = useState(() => loaded)
  useEffect(() => {
    if (!Page)
      inBackground(
        'FeedPage',
        load().then((page) => setPage(() => page)),
      )
  }, [Page])
  return Page ? <Page {...props} /> : <ViewStateBusyWidget />
}
