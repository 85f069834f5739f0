import { create } from 'qrcode'
import { useMemo } from 'react'

interface Props {
  text: string
  /** What a screen reader says. */
  label: string
  className?: string
}

/** Shows a text as a QR code that fills its parent. */
export function QrCode({ text, label, className }: Props) {
  const { size, dark } = useMemo(() => drawn(text), [text])
  return (
    <svg
      role="img"
      aria-label={label}
      viewBox={`0 0 ${size} ${size}`}
      shapeRendering="crispEdges"
      className={className}
    >
      <path d={dark} />
    </svg>
  )
}

function drawn(text: string) {
  const { size, data } = create(text, {}).modules
  const squares = [...data].map((isDark, place) =>
    isDark ? `M${place % size} ${Math.floor(place / size)}h1v1h-1z` : '',
  )
  return { size, dark: squares.join('') }
}
