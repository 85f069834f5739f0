import { useRef, useState, type PointerEvent, type ReactNode } from 'react'
import styles from './SlidingPanel.module.css'

interface Props {
  isOpen: boolean
  onChange: (isOpen: boolean) => void
  /** Of the panel, as CSS has them. */
  openHeight: string
  /** What still shows while it is closed. */
  closedHeight?: string
  /** What a screen reader calls it. */
  label: string
  children: ReactNode
}

/** A panel that slides over the lower part of a map, and is dragged open and shut by its top. */
export function SlidingPanel(props: Props) {
  const { isOpen, onChange, openHeight, closedHeight = '0px', label, children } = props
  const panel = useRef<HTMLElement>(null)
  const drag = useRef<{ y: number; height: number }>(null)
  const [height, setHeight] = useState<number>()

  const start = (event: PointerEvent) => {
    event.currentTarget.setPointerCapture(event.pointerId)
    drag.current = { y: event.clientY, height: panel.current!.offsetHeight }
  }
  const move = ({ clientY }: PointerEvent) => {
    if (drag.current) setHeight(Math.max(0, drag.current.height + drag.current.y - clientY))
  }
  const end = ({ clientY }: PointerEvent) => {
    const moved = drag.current ? clientY - drag.current.y : 0
    drag.current = null
    setHeight(undefined)
    if (Math.abs(moved) > 24) onChange(moved < 0)
  }

  return (
    <section
      ref={panel}
      className={styles.panel}
      style={{ height: height ?? (isOpen ? openHeight : closedHeight), maxHeight: openHeight }}
      data-held={height === undefined ? undefined : ''}
      aria-label={label}
      inert={!isOpen && closedHeight === '0px'}
    >
      <div className={styles.sheet} style={{ height: openHeight }}>
        <div
          className={styles.handle}
          onPointerDown={start}
          onPointerMove={move}
          onPointerUp={end}
          onPointerCancel={end}
        />
        <div className={styles.content}>{children}</div>
      </div>
    </section>
  )
}
