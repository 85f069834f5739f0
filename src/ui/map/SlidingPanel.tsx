import { useRef, useState, type PointerEvent, type ReactNode } from 'react'
import styles from './SlidingPanel.module.css'

interface Props {
  isOpen: boolean
  onChange: (isOpen: boolean) => void
  /** Heights as CSS values. */
  openHeight: string
  /** The part that stays visible while closed. */
  closedHeight?: string
  /** What a screen reader calls it. */
  label: string
  /** Fixed at the upper edge, and a handle for dragging. */
  header?: ReactNode
  children: ReactNode
}

/** Pixels that a finger may move in a tap. */
const SLIP = 6

/** A panel above the lower part of a map, dragged open and shut by its header. */
export function SlidingPanel(props: Props) {
  const { isOpen, onChange, openHeight, closedHeight = '0px', label, header, children } = props
  const panel = useRef<HTMLElement>(null)
  const drag = useRef<{ y: number; height: number }>(null)
  const wasDragged = useRef(false)
  const [height, setHeight] = useState<number>()

  const start = ({ clientY }: PointerEvent) => {
    wasDragged.current = false
    drag.current = { y: clientY, height: panel.current!.offsetHeight }
  }
  const move = ({ clientY, currentTarget, pointerId }: PointerEvent) => {
    if (!drag.current) return
    const moved = clientY - drag.current.y
    if (!wasDragged.current && Math.abs(moved) < SLIP) return
    // It is a drag now, so the header's buttons get no tap.
    if (!wasDragged.current) currentTarget.setPointerCapture(pointerId)
    wasDragged.current = true
    setHeight(Math.max(0, drag.current.height - moved))
  }
  const end = ({ clientY }: PointerEvent) => {
    const moved = drag.current ? clientY - drag.current.y : 0
    drag.current = null
    setHeight(undefined)
    if (Math.abs(moved) > 24) onChange(moved < 0)
  }
  const toggle = () => !wasDragged.current && onChange(!isOpen)
  const isAlwaysThere = closedHeight !== '0px'

  return (
    <section
      ref={panel}
      className={styles.panel}
      style={{ height: height ?? (isOpen ? openHeight : closedHeight), maxHeight: openHeight }}
      data-held={height === undefined ? undefined : ''}
      aria-label={label}
      inert={!isOpen && !isAlwaysThere}
    >
      <div className={styles.sheet} style={{ height: openHeight }}>
        <div
          className={styles.top}
          onPointerDown={start}
          onPointerMove={move}
          // A fast mouse can leave the header before the first move event.
          onPointerLeave={move}
          onPointerUp={end}
          onPointerCancel={end}
        >
          {isAlwaysThere ? (
            <button
              type="button"
              className={styles.handle}
              aria-label={label}
              aria-expanded={isOpen}
              onClick={toggle}
            />
          ) : (
            <div className={styles.handle} onClick={toggle} />
          )}
          {header}
        </div>
        <div className={styles.content} inert={!isOpen}>
          {children}
        </div>
      </div>
    </section>
  )
}
