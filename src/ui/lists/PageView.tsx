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
  /** How much of the width a page takes; the rest shows its neighbours. */
  share?: number
  className?: string
}

/** Pages side by side, turned by the finger. */
export function PageView(props: Props) {
  const { pages, index, onChange, isLocked, share = 1, className = '' } = props
  const isEndless = props.isEndless && pages.length > 1
  const view = useRef<HTMLDivElement>(null)
  // An endless row begins with copies of its last pages and ends with some of its first.
  const shown = isEndless ? [...pages.slice(-2), ...pages, ...pages.slice(0, 2)] : pages
  const lead = isEndless ? 2 : 0

  const isPlaced = useRef(false)
  // Pages slide to another one, but not when the row first shows or the phone is turned.
  useEffect(() => {
    let isTurning = isPlaced.current
    const observer = new ResizeObserver(() => {
      goTo(view.current!, index + lead, share, isTurning ? 'smooth' : 'instant')
      isTurning = false
      isPlaced.current = true
    })
    observer.observe(view.current!)
    return () => observer.disconnect()
  }, [index, lead, share])

  const settle = () => {
    if (!view.current) return
    const next = (placeOf(view.current, share) - lead + pages.length) % pages.length
    // From a copy on to the page itself, which looks the same.
    if (isEndless) goTo(view.current, next + lead, share, 'instant')
    if (next !== index) onChange(next)
  }

  return (
    <div
      ref={view}
      className={`${styles.view} ${isLocked ? styles.locked : ''} ${className}`}
      onScrollEnd={settle}
    >
      {shown.map((page, place) => {
        const isCopy = place < lead || place >= shown.length - lead
        // Neither the keyboard nor a screen reader comes to what is beside the screen.
        const isHidden = share === 1 && place - lead !== index
        return (
          <div
            key={place}
            className={styles.page}
            style={{ flexBasis: `${100 * share}%` }}
            inert={isCopy || isHidden}
          >
            {page}
          </div>
        )
      })}
    </div>
  )
}

/** The page on screen stands in the middle. */
function placeOf({ scrollLeft, clientWidth: width }: HTMLElement, share: number): number {
  return Math.round((Math.abs(scrollLeft) + aside(width, share)) / (share * width))
}

function goTo(view: HTMLElement, place: number, share: number, behavior: ScrollBehavior): void {
  const direction = isRtl(view) ? -1 : 1
  const { clientWidth: width } = view
  view.scrollTo({ left: direction * (place * share * width - aside(width, share)), behavior })
}

/** What shows of the page before. */
const aside = (width: number, share: number) => ((1 - share) / 2) * width
