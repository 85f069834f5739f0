import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { HomePage } from '@/features/home/HomePage'
import { PageView } from '@/ui/lists/PageView'
import { FeedPage, prepareFeed } from './FeedPage'

/** An adult's home tab: the map, with the family feed beside it. */
export const BasePage = observer(function BasePage() {
  const children = find('ChildListController')
  const { pageIndex } = children
  const { isListOpen } = find('HomeController').childrenOnMap
  // The feed is created when it is first opened.
  const [wasTurned, setWasTurned] = useState(false)
  if (pageIndex > 0 && !wasTurned) setWasTurned(true)
  useEffect(() => inBackground('prepareFeed', prepareFeed()), [])
  return (
    <PageView
      pages={[
        <HomePage key="map" />,
        wasTurned && <FeedPage key="feed" onBack={() => children.onPageChanged(0)} />,
      ]}
      index={pageIndex}
      onChange={(index) => children.onPageChanged(index)}
      isLocked={isListOpen || pageIndex > 0}
    />
  )
})
