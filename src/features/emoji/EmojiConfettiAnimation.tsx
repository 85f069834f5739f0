import { useRef, useState } from 'react'
import styles from './EmojiAnimations.module.css'
import { LottieView } from './LottieView'

interface Props {
  emojiUrl: string
  count: number
  /** Called when the copies begin to move. */
  onStart: () => void
  /** Called when the last copy has faded, or if the animation can't be loaded. */
  onEnd: () => void
}

const DURATION = 1500
const SIZE = 100
const MANY = 6

/** Copies of an emoji that spread from the middle of the screen and fade. */
export function EmojiConfettiAnimation({ emojiUrl, count, onStart, onEnd }: Props) {
  const copies = useRef<HTMLDivElement>(null)
  const [targets] = useState(() => Array.from({ length: count }, () => targetAmong(count)))

  const hasStarted = useRef(false)

  const spread = () => {
    // `onLoad` fires again when a copy comes back into view.
    if (hasStarted.current) return
    hasStarted.current = true
    onStart()
    const flights = targets.map(({ x, y }, copy) =>
      copies.current!.children[copy]!.animate(
        [
          { transform: 'none', opacity: 1 },
          { opacity: 1, offset: 1 / 3 },
          { transform: `translate(${x}px, ${y}px)`, opacity: 0 },
        ],
        { duration: DURATION, fill: 'forwards' },
      ),
    )
    flights.at(-1)!.onfinish = onEnd
  }

  return (
    <div ref={copies} className={styles.confetti}>
      {targets.map((_, copy) => (
        <div key={copy}>
          <LottieView
            address={emojiUrl}
            onLoad={copy === 0 ? spread : undefined}
            onError={copy === 0 ? onEnd : undefined}
          />
        </div>
      ))}
    </div>
  )
}

/** A random target: up to two sizes from the middle, or four if there are many copies. */
function targetAmong(count: number) {
  const farthest = (count < MANY ? 2 : 4) * SIZE
  const anywhere = () => (2 * Math.random() - 1) * farthest
  return { x: anywhere(), y: anywhere() }
}
