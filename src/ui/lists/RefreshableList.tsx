import { observer } from 'mobx-react-lite'
import type { ComponentProps } from 'react'
import type { StateListController } from '../controllers/StateListController'
import { OfflineBanner } from '../states/OfflineBanner'
import { OutdatedBanner } from '../states/OutdatedBanner'
import { ViewByState } from '../states/ViewByState'
import { PullToRefresh } from './PullToRefresh'
import styles from './RefreshableList.module.css'

type Refreshable = ComponentProps<typeof ViewByState>['controller'] &
  Pick<StateListController<unknown>, 'refreshList' | 'isOutdated' | 'tryAgain'>

interface Props extends Omit<ComponentProps<typeof ViewByState>, 'controller'> {
  controller: Refreshable
  /** Refreshes the whole page, if it has more than this list. */
  onRefresh?: () => Promise<unknown>
  /** Disables refreshing while the user selects rows. */
  isHeld?: boolean
}

/**
 * A list with pull to refresh and a notice when it may be outdated. Place it directly in the page's
 * `IonContent`.
 */
export const RefreshableList = observer(function RefreshableList(props: Props) {
  const { controller, isHeld = false, onRefresh = () => controller.refreshList(), ...view } = props
  return (
    <>
      <PullToRefresh disabled={isHeld} onRefresh={onRefresh} />
      <div className={styles.banner}>
        <OfflineBanner above={controller} />
        <OutdatedBanner controller={controller} />
      </div>
      <ViewByState controller={controller} {...view} />
    </>
  )
})
