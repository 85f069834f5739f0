import type { CSSProperties } from 'react'
import './Icon.css'

interface Props {
  /** An icon from `ionicons/icons`, or one of the app's own. */
  icon: string
  /** For screen readers; without it, the icon counts as decoration. */
  label?: string
  className?: string
  style?: CSSProperties
}

/**
 * An icon in the size and colour of the text. Ionic's own element would be empty in the first frame, and a
 * page with many of them would open late.
 */
export function Icon({ icon, label, className = '', style }: Props) {
  const meaning = label ? { role: 'img', 'aria-label': label } : { 'aria-hidden': true }
  // The text is a data address that ends with the drawing.
  const drawing = { __html: icon.slice(icon.indexOf('<')) }
  // Not a `span`, because pages style the text beside an icon by that name.
  return (
    <i
      className={`icon ${className}`}
      style={style}
      dangerouslySetInnerHTML={drawing}
      {...meaning}
    />
  )
}
