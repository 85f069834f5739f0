import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { PageView } from '@/ui/lists/PageView'
import { HomePage } from './HomePage'

/** The map; the family feed will be the second page. */
const pages = [<HomePage key="map" />]

/** The home tab of an adult: pages side by side. */
export const BasePage = observer(function BasePage() {
  const children = find('ChildListController')
  const { isListOpen } = find('HomeController')
  return (
    <PageView
      pages={pages}
      index={Math.min(children.pageIndex, pages.length - 1)}
      onChange={(index) => children.onPageChanged(index)}
      isLocked={isListOpen || children.pageIndex > 0}
    />
  )
})
