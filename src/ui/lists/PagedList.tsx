import { IonSpinner } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, type ComponentProps } from 'react'
import { t } from '@/core/texts/translations'
import type { StatePaginationController } from '../controllers/StatePaginationController'
import { CustomButton } from '../form/CustomButton'
import { IonInfiniteScroll } from '../ionic/IonInfiniteScroll'
import styles from './PagedList.module.css'
import { RefreshableList } from './RefreshableList'

interface Props extends Omit<ComponentProps<typeof RefreshableList>, 'controller'> {
  controller: StatePaginationController<unknown>
}

/** A list that loads its next page when the user comes near its end. */
export const PagedList = observer(function PagedList({ controller, ...view }: Props) {
  const { list, viewState } = controller
  const hasContent = viewState === 'idle' && list.length > 0
  return (
    <>
      <RefreshableList controller={controller} {...view} />
      {hasContent && <Footer controller={controller} />}
    </>
  )
})

const Footer = observer(function Footer({ controller }: Pick<Props, 'controller'>) {
  const { list, isLoading, noMoreData, hasFailed } = controller
  const canLoad = !noMoreData && !hasFailed
  const end = useRef<HTMLDivElement>(null)

  // A list that ends on the screen is never scrolled, so nothing else would ask for more.
  useEffect(() => {
    if (canLoad && !isLoading && isOnScreen(end.current)) void controller.loadNextPage()
  }, [controller, canLoad, isLoading, list])

  return (
    <>
      <div ref={end} className={styles.footer}>
        {isLoading && <IonSpinner name="lines-small" aria-label={t('loading')} />}
        {noMoreData && t('no_more_data')}
        {hasFailed && (
          <CustomButton look="flat" isSmall onClick={() => controller.loadNextPage()}>
            {t('Retry')}
          </CustomButton>
        )}
      </div>
      <IonInfiniteScroll
        threshold="300px"
        disabled={!canLoad}
        onIonInfinite={({ target }) =>
          void controller.loadNextPage().finally(() => void target.complete())
        }
      />
    </>
  )
})

function isOnScreen(element: HTMLElement | null): boolean {
  if (!element?.offsetParent) return false
  return element.getBoundingClientRect().top < window.innerHeight
}
