import type { CSSProperties } from 'react'
import { LoadImage } from './LoadImage'
import type { PictureName } from './pictures'

interface Props {
  size: number
  address?: string
  file?: Blob
  placeholder: PictureName
  shape?: 'rectangle' | 'circle'
  background?: string
  fit?: CSSProperties['objectFit']
  label?: string
}

/** A picture in a square or round box. */
export function CustomImageBox(props: Props) {
  const { size, shape = 'rectangle', background = 'var(--line)', ...picture } = props
  return (
    <span
      style={{
        flex: 'none',
        display: 'inline-flex',
        overflow: 'hidden',
        width: size,
        height: size,
        borderRadius: shape === 'circle' ? '50%' : 10,
        background,
      }}
    >
      <LoadImage {...picture} />
    </span>
  )
}
