import type { CSSProperties } from 'react'
import { IonIcon } from '@ionic/react'
import { Drawing } from './Drawing'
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

export function Picture({ name, label, size, className, style }: Props) {
  const icon = iconOf(name)
  if (icon) {
    const meaning = label ? { 'aria-label': label } : { 'aria-hidden': 'true' as const }
    return (
      <IonIcon
        icon={icon}
        flipRtl={name.includes('arrow')}
        className={className}
        style={{ fontSize: size, flex: 'none', ...style }}
        {...meaning}
      />
    )
  }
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
