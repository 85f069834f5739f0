import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { HomePage } from '@/features/home/HomePage'
import { PageView } from '@/ui/lists/PageView'
import { FeedPage } from './FeedPage'
import { whenStarted } from './whenStarted'

/** An adult's home tab: the map, with the family feed beside it. */
export const BasePage = observer(function BasePage() {
  const landing = find('LandingController')
  const { pageIndex } = landing
  const { isListOpen } = find('HomeController').childrenOnMap
  // The feed is drawn in the background, so that it opens at once.
  const [hasFeed, setHasFeed] = useState(false)
  if (pageIndex > 0 && !hasFeed) setHasFeed(true)
  useEffect(() => {
    inBackground(
      'BasePage',
      whenStarted().then(() => setHasFeed(true)),
    )
  }, [])
  return (
    <PageView
      pages={[
        <HomePage key="map" />,
        hasFeed && <FeedPage key="feed" onBack={() => landing.onPageChanged(0)} />,
      ]}
      index={pageIndex}
      onChange={(index) => landing.onPageChanged(index)}
      isLocked={isListOpen || pageIndex > 0}
    />
  )
})
