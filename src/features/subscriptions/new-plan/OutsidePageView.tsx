import { useCallback } from 'react'
import type { OutsidePage } from '@/platform/outside-pages/OutsidePage'
import { showOutsidePage } from '@/platform/outside-pages/showOutsidePage'
import styles from './OutsidePageView.module.css'

interface Props {
  page: OutsidePage
  /** From 0 to 1. */
  progress: number
}

/** Shows an outside page below the app bar, until this component is removed. */
export function OutsidePageView({ page, progress }: Props) {
  const show = useCallback((place: HTMLDivElement) => showOutsidePage(page, place), [page])
  return (
    <>
      <progress className={styles.progress} value={progress} />
      <div className={styles.place} ref={show} />
    </>
  )
}
