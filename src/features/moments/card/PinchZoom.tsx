import { useEffect, useRef, useState, type ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { followPinch, type Pinch } from './followPinch'
import styles from './PinchZoom.module.css'

/** Content that a pinch enlarges over the whole screen. It returns when released. */
export function PinchZoom({ children }: { children: ReactNode }) {
  const frame = useRef<HTMLDivElement>(null)
  const [pinch, setPinch] = useState<Pinch>()
  useEffect(() => followPinch(frame.current!, setPinch), [])
  const { place, scale = 1, x = 0, y = 0, isReturning } = pinch ?? {}
  return (
    <div ref={frame} className={styles.frame}>
      <div className={pinch ? styles.away : styles.home}>{children}</div>
      {place &&
        createPortal(
          <div className={`${styles.above} ${isReturning ? styles.returning : ''}`} inert>
            <div className={styles.dark} style={{ opacity: Math.min(1, Math.max(0, scale - 1)) }} />
            <div
              className={styles.copy}
              style={{
                left: place.left,
                top: place.top,
                width: place.width,
                height: place.height,
                transform: `translate(${x}px, ${y}px) scale(${scale})`,
              }}
            >
              {children}
            </div>
          </div>,
          document.body,
        )}
    </div>
  )
}
