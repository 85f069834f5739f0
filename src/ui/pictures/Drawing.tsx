import type { CSSProperties } from 'react'
import { drawingAddress, type DrawingName } from './drawings'

interface Props {
  name: DrawingName
  /** What a screen reader says; without it the drawing is decoration. */
  label?: string
  /** Width and height; without it the drawing is as large as it was drawn. */
  size?: number
  className?: string
  style?: CSSProperties
}

/** A drawing by itself, for the first page and others that do without the table of icons. */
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
