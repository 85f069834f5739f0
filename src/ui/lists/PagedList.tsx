import { observer } from 'mobx-react-lite'
import { useEffect, useRef, type ComponentProps } from 'react'
import { IonSpinner } from '../ionic/IonSpinner'
import { t } from '@/core/texts/translations'
import type { StatePaginationController } from '../controllers/StatePaginationController'
import { CustomButton } from '../form/CustomButton'
import styles from './PagedList.module.css'
import { RefreshableList } from './RefreshableList'

interface Props extends Omit<ComponentProps<typeof RefreshableList>, 'controller'> {
  controller: StatePaginationController<unknown>
}

/** A list that loads the next page when the user gets near its end. */
export function PagedList({ controller, ...view }: Props) {
  return (
    <>
      <RefreshableList controller={controller} {...view} />
      <NextPage controller={controller} />
    </>
  )
}

/** Below the last row: loads the next page, or says that it failed. */
export const NextPage = observer(function NextPage({ controller }: Pick<Props, 'controller'>) {
  const { list, viewState } = controller
  return viewState === 'idle' && list.length > 0 && <Footer controller={controller} />
})

const Footer = observer(function Footer({ controller }: Pick<Props, 'controller'>) {
  const { list, isLoading, noMoreData, hasFailed } = controller
  const canLoad = !isLoading && !noMoreData && !hasFailed
  const nearEnd = useRef<HTMLDivElement>(null)

  // Checked after each page: a list that is still too short to scroll needs the next one.
  useEffect(() => {
    if (!canLoad) return undefined
    const observer = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) void controller.loadNextPage()
    })
    observer.observe(nearEnd.current!)
    return () => observer.disconnect()
  }, [controller, canLoad, list])

  return (
    <div className={styles.footer}>
      <div ref={nearEnd} className={styles.nearEnd} />
      {isLoading && <IonSpinner name="lines-small" aria-label={t('loading')} />}
      {noMoreData && t('no_more_data')}
      {hasFailed && (
        <CustomButton look="flat" isSmall onClick={() => controller.tryAgain()}>
          {t('Retry')}
        </CustomButton>
      )}
    </div>
  )
})
