import { useEffect, useRef, type ReactNode } from 'react'
import { isRtl } from '../page/isRtl'
import styles from './PageView.module.css'

interface Props {
  pages: readonly ReactNode[]
  /** The page on screen. */
  index: number
  onChange: (index: number) => void
  /** Keeps the finger from turning pages. */
  isLocked?: boolean
  /** After the last page comes the first. */
  isEndless?: boolean
  className?: string
}

/** Pages side by side, turned by the finger. */
export function PageView(props: Props) {
  const { pages, index, onChange, isLocked, className = '' } = props
  const isEndless = props.isEndless && pages.length > 1
  const view = useRef<HTMLDivElement>(null)
  // An endless row begins with a copy of its last page and ends with one of its first.
  const shown = isEndless ? [pages.at(-1), ...pages, pages[0]] : pages
  const lead = isEndless ? 1 : 0

  const isPlaced = useRef(false)
  // Pages slide to another one, but not when the row first shows or the phone is turned.
  useEffect(() => {
    let isTurning = isPlaced.current
    const observer = new ResizeObserver(() => {
      goTo(view.current!, index + lead, isTurning ? 'smooth' : 'instant')
      isTurning = false
      isPlaced.current = true
    })
    observer.observe(view.current!)
    return () => observer.disconnect()
  }, [index, lead])

  const settle = () => {
    if (!view.current) return
    const next = (placeOf(view.current) - lead + pages.length) % pages.length
    // From a copy on to the page itself, which looks the same.
    if (isEndless) goTo(view.current, next + lead, 'instant')
    if (next !== index) onChange(next)
  }

  return (
    <div
      ref={view}
      className={`${styles.view} ${isLocked ? styles.locked : ''} ${className}`}
      onScrollEnd={settle}
    >
      {shown.map((page, place) => {
        const isCopy = isEndless && (place === 0 || place === shown.length - 1)
        return (
          <div key={place} className={styles.page} inert={isCopy}>
            {page}
          </div>
        )
      })}
    </div>
  )
}

const placeOf = (view: HTMLElement) => Math.round(Math.abs(view.scrollLeft) / view.clientWidth)

function goTo(view: HTMLElement, place: number, behavior: ScrollBehavior): void {
  const direction = isRtl(view) ? -1 : 1
  view.scrollTo({ left: direction * place * view.clientWidth, behavior })
}
