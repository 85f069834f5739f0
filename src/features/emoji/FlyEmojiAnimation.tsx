import { useEffect, useEffectEvent, useRef } from 'react'
import styles from './EmojiAnimations.module.css'
import type { ScreenPosition } from './FlyEmojiUtil'
import { LottieView } from './LottieView'

interface Props {
  emojiUrl: string
  /** The position of the tapped emoji. */
  startPosition: ScreenPosition
  onEnd: () => void
}

const TARGET = { x: 170, y: 100 }
const DURATION = 500
/** The emoji grows from 50 to 70 px. */
const START_SCALE = 50 / 70

/** One emoji that flies to the top of the screen and fades there. */
export function FlyEmojiAnimation({ emojiUrl, startPosition: { x, y }, onEnd }: Props) {
  const view = useRef<HTMLDivElement>(null)
  const end = useEffectEvent(onEnd)
  useEffect(() => {
    const flight = view.current!.animate(
      [
        { transform: `translate(${x}px, ${y}px) scale(${START_SCALE})`, opacity: 1 },
        { opacity: 1, offset: 0.7 },
        { transform: `translate(${TARGET.x}px, ${TARGET.y}px)`, opacity: 0 },
      ],
      { duration: DURATION, fill: 'forwards' },
    )
    flight.onfinish = () => end()
    return () => flight.cancel()
  }, [x, y])
  return (
    <div ref={view} className={styles.flight}>
      <LottieView address={emojiUrl} />
    </div>
  )
}
