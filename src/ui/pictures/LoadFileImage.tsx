import { useCallback, type CSSProperties } from 'react'

interface Props {
  file: Blob
  label?: string
  style?: CSSProperties
}

/** Draws a picture that lies on the phone. */
export function LoadFileImage({ file, label, style }: Props) {
  const draw = useCallback(
    (image: HTMLImageElement) => {
      image.src = URL.createObjectURL(file)
      return () => URL.revokeObjectURL(image.src)
    },
    [file],
  )
  return <img ref={draw} alt={label ?? ''} draggable={false} style={style} />
}
