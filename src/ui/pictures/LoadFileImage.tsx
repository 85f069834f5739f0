import { useEffect, useState, type CSSProperties } from 'react'

interface Props {
  file: Blob
  label?: string
  style?: CSSProperties
}

/** Draws a picture that lies on the phone. */
export function LoadFileImage({ file, label, style }: Props) {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    const next = URL.createObjectURL(file)
    setAddress(next)
    return () => URL.revokeObjectURL(next)
  }, [file])
  return <img src={address} alt={label ?? ''} draggable={false} style={style} />
}
