import { useEffect, useRef } from 'react'
import styles from './CameraView.module.css'

interface Props {
  media: MediaStream
  /** For the user's own front camera, since people are used to their mirror image. */
  isMirrored?: boolean
}

/** A camera's picture, without sound. */
export function CameraView({ media, isMirrored }: Props) {
  const screen = useRef<HTMLVideoElement>(null)
  useEffect(() => {
    screen.current!.srcObject = media
  }, [media])
  return (
    <video
      ref={screen}
      className={`${styles.camera} ${isMirrored ? styles.mirrored : ''}`}
      autoPlay
      playsInline
      muted
    />
  )
}
