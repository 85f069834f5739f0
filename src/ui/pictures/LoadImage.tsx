import type { CSSProperties } from 'react'
import { CustomCachedNetworkImage } from './CustomCachedNetworkImage'
import { LoadFileImage } from './LoadFileImage'
import { Picture } from './Picture'
import { isPictureName, type PictureName } from './pictures'

interface Props {
  /** A web address, or the name of one of the app's own pictures. */
  address?: string
  /** A picture file, shown instead of the address. */
  file?: Blob
  /** Shown while the picture loads, and if there is none. */
  placeholder: PictureName
  width?: number
  height?: number
  fit?: CSSProperties['objectFit']
  isFaded?: boolean
  /** What a screen reader says. */
  label?: string
}

/** Shows a picture from any source. Without a size it fills its parent. */
export function LoadImage(props: Props) {
  const { address, file, placeholder, width, height, fit = 'cover', isFaded, label } = props
  const style: CSSProperties = { width: width ?? '100%', height: height ?? '100%', objectFit: fit }
  const standIn = <Picture name={placeholder} label={label} style={style} />

  if (file) return <LoadFileImage file={file} label={label} style={style} />
  if (address?.startsWith('http'))
    return (
      <CustomCachedNetworkImage
        address={address}
        width={width}
        height={height}
        placeholder={standIn}
        label={label}
        style={isFaded ? { ...style, opacity: 0.4 } : style}
      />
    )
  if (address && isPictureName(address))
    return <Picture name={address} label={label} style={style} />
  return standIn
}
