import type { CSSProperties } from 'react'
import { drawingAddress, type DrawingName } from './drawings'

interface Props {
  name: DrawingName
  /** For screen readers; without it, the drawing counts as decoration. */
  label?: string
  /** Width and height; the default is the drawing's own size. */
  size?: number
  className?: string
  style?: CSSProperties
}

/** A single drawing, for the first page and others that don't load the table of icons. */
export function Drawing({ name, label = '', size, className, style }: Props) {
  return (
    <img
      src={drawingAddress(name)}
      alt={label}
      draggable={false}
      className={className}
      style={{ width: size, height: size, objectFit: 'contain', ...style }}
    />
  )
}
