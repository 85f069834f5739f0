import { useCallback, type CSSProperties } from 'react'

interface Props {
  file: Blob
  label?: string
  style?: CSSProperties
}

/** Shows a picture file. */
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
