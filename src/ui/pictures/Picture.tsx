import type { CSSProperties } from 'react'
import { Drawing } from './Drawing'
import { Icon } from './Icon'
import type { DrawingName } from './drawings'
import { iconOf, type PictureName } from './pictures'

interface Props {
  name: PictureName
  /** For screen readers; without it, the picture counts as decoration. */
  label?: string
  /** Width and height. The default is the text's size for an icon, and its own size for a drawing. */
  size?: number
  className?: string
  style?: CSSProperties
}

export function Picture({ name, label, size, className = '', style }: Props) {
  const icon = iconOf(name)
  if (icon)
    return (
      <Icon
        icon={icon}
        label={label}
        className={`${name.includes('arrow') ? 'points-on' : ''} ${className}`}
        style={{ fontSize: size, flex: 'none', ...style }}
      />
    )
  return (
    <Drawing
      name={name as DrawingName}
      label={label}
      size={size}
      className={className}
      style={style}
    />
  )
}
