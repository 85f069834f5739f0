import { useEffect, useEffectEvent, useRef, type CSSProperties } from 'react'

interface Props {
  /** Of the animation file. */
  address: string
  className?: string
  style?: CSSProperties
  onLoad?: () => void
  /** Without it a broken file just shows nothing. */
  onError?: () => void
}

/** An animated picture. It fills its box, and rests while it can't be seen. */
export function LottieView({ address, className, style, onLoad, onError }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const tellLoaded = useEffectEvent(() => onLoad?.())
  const tellFailed = useEffectEvent(() => onError?.())

  useEffect(() => {
    const element = canvas.current!
    let end: (() => void) | undefined
    const observer = new IntersectionObserver(([entry]) => {
      end?.()
      end = entry?.isIntersecting ? play() : undefined
    })
    const play = () => {
      let isSeen = true
      let leave = () => {}
      import('./LottieAnimation')
        .then(({ LottieAnimation }) => {
          if (!isSeen) return undefined
          const shown = LottieAnimation.show(address, element)
          leave = shown.end
          return shown.loaded.then(() => isSeen && tellLoaded())
        })
        .catch(() => isSeen && tellFailed())
      return () => {
        isSeen = false
        leave()
      }
    }
    observer.observe(element)
    return () => {
      observer.disconnect()
      end?.()
    }
  }, [address])

  return (
    <canvas
      ref={canvas}
      className={className}
      style={{ width: '100%', height: '100%', ...style }}
      aria-hidden="true"
    />
  )
}
