import type { CSSProperties } from 'react'
import { IonIcon } from '@ionic/react'
import { Drawing } from './Drawing'
import type { DrawingName } from './drawings'
import { iconOf, type PictureName } from './pictures'

interface Props {
  name: PictureName
  /** What a screen reader says; without it the picture is decoration. */
  label?: string
  /** Width and height; without it an icon is as large as its text and a drawing as it was drawn. */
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
