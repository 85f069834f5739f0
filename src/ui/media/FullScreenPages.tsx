import { useState, type ReactNode } from 'react'
import { PageView } from '../lists/PageView'
import styles from './FullScreenPages.module.css'
import { usePictureGestures } from './usePictureGestures'

interface Props {
  pages: readonly ReactNode[]
  initialIndex?: number
  onChange?: (index: number) => void
  onClose: () => void
  /** The current page handles touches itself. */
  isTouchedItself?: boolean
}

/** Full-screen pictures, to zoom, swipe through and swipe away. */
export function FullScreenPages(props: Props) {
  const { pages, initialIndex = 0, onChange, onClose, isTouchedItself } = props
  const [index, setIndex] = useState(initialIndex)
  const isGallery = pages.length > 1
  const { drag, zoom, handlers } = usePictureGestures({
    // A gallery is also swiped sideways, so it takes more to close it.
    closesAt: isGallery ? 0.2 : 0.1,
    onClose,
  })
  const isZoomed = zoom.scale > 1
  const dragged = Math.abs(drag) / window.innerHeight
  const turn = (next: number) => {
    setIndex(next)
    onChange?.(next)
  }

  return (
    <>
      <div className={styles.background} style={{ opacity: 1 - dragged / 2 }} />
      <div
        {...(isTouchedItself ? undefined : handlers)}
        className={`${styles.stage} ${drag === 0 ? styles.settling : ''}`}
        style={{
          touchAction: isZoomed || !isGallery ? 'none' : 'pan-x',
          transform: `translateY(${drag}px) scale(${isGallery ? 1 : 1 - dragged})`,
        }}
      >
        <PageView
          index={index}
          onChange={turn}
          isLocked={isZoomed}
          pages={pages.map((page, place) => (
            <div
              key={place}
              className={styles.page}
              style={
                place === index
                  ? { transform: `translate(${zoom.x}px, ${zoom.y}px) scale(${zoom.scale})` }
                  : undefined
              }
            >
              {page}
            </div>
          ))}
        />
      </div>
    </>
  )
}
