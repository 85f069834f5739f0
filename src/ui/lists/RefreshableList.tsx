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
  /** For a page with more than this list on it. */
  onRefresh?: () => Promise<unknown>
  /** Keeps the rows as they are while somebody chooses among them. */
  isHeld?: boolean
}

/**
 * A list that is pulled down to refresh it, and says when it may be old. Stands directly in the
 * page's `IonContent`.
 */
export const RefreshableList = observer(function RefreshableList(props: Props) {
  const { controller, isHeld = false, onRefresh = () => controller.refreshList(), ...view } = props
  return (
    <>
      <PullToRefresh disabled={isHeld} onRefresh={onRefresh} />
      <div className={styles.banner}>
        <OfflineBanner />
        <OutdatedBanner controller={controller} />
      </div>
      <ViewByState controller={controller} {...view} />
    </>
  )
})
