import { useEffect, useRef } from 'react'
import styles from './CameraView.module.css'

interface Props {
  media: MediaStream
  /** As in a mirror, which is how people know themselves. */
  isMirrored?: boolean
}

/** What a camera sees, without its sound. */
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
