import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { HomePage } from '@/features/home/HomePage'
import { PageView } from '@/ui/lists/PageView'

/** The map; the family feed will be the second page. */
const pages = [<HomePage key="map" />]

/** The home tab of an adult: pages side by side. */
export const BasePage = observer(function BasePage() {
  const children = find('ChildListController')
  const { isListOpen } = find('HomeController').childrenOnMap
  return (
    <PageView
      pages={pages}
      index={Math.min(children.pageIndex, pages.length - 1)}
      onChange={(index) => children.onPageChanged(index)}
      isLocked={isListOpen || children.pageIndex > 0}
    />
  )
})
