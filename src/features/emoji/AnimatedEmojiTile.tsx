import { useEffect, useRef, type PointerEvent } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useOnce } from '@/ui/form/useOnce'
import { Picture } from '@/ui/pictures/Picture'
import type { Emoji } from './Emoji'
import styles from './EmojiKeyboard.module.css'
import type { SendBurst } from './FlyEmojiUtil'
import { LottieView } from './LottieView'
import { showLockedEmoji } from './showLockedEmoji'

interface Props {
  emoji: Emoji
  onEmojiSpam?: SendBurst
}

const HELD_AFTER = 160

/** An animated emoji. Each tap makes a copy fly up; holding it repeats that. */
export function AnimatedEmojiTile({ emoji, onEmojiSpam }: Props) {
  const tile = useRef<HTMLButtonElement>(null)
  const wasHeld = useRef(false)
  const flying = find('FlyEmojiUtil')

  const position = () => tile.current!.getBoundingClientRect()

  const explainLock = useOnce(() => showLockedEmoji(emoji))
  const tap = () => {
    if (wasHeld.current) wasHeld.current = false
    else if (emoji.islocked) void explainLock()
    else flying.onEmojiTap(emoji, position(), onEmojiSpam)
  }

  const press = (event: PointerEvent<HTMLElement>) => {
    // The first tile captures the pointer. Releasing it lets the finger slide on to the next tile.
    const touched = event.target as Element
    if (touched.hasPointerCapture(event.pointerId)) touched.releasePointerCapture(event.pointerId)
    wasHeld.current = false
    const timer = setTimeout(() => {
      wasHeld.current = true
      flying.hold(emoji, position(), onEmojiSpam)
    }, HELD_AFTER)
    const letGo = () => {
      clearTimeout(timer)
      flying.letGo()
      for (const name of ENDS) removeEventListener(name, letGo)
    }
    for (const name of ENDS) addEventListener(name, letGo)
  }

  // Keeps the keyboard from turning its pages while an emoji is held.
  useEffect(() => {
    const element = tile.current!
    const stay = (event: TouchEvent) => {
      if (flying.isLongPressing && event.cancelable) event.preventDefault()
    }
    element.addEventListener('touchmove', stay, { passive: false })
    return () => element.removeEventListener('touchmove', stay)
  }, [flying])

  return (
    <button
      ref={tile}
      type="button"
      className={`${styles.tile} ${emoji.islocked ? styles.locked : ''}`}
      aria-label={`${t('emoji_animated')} ${emoji.seq ?? ''}`}
      onClick={tap}
      onPointerDown={press}
      onPointerEnter={() => flying.isLongPressing && flying.hold(emoji, position(), onEmojiSpam)}
      onContextMenu={(event) => event.preventDefault()}
    >
      <LottieView address={emoji.url ?? ''} />
      {emoji.islocked && <Picture name="lock" className={styles.lock} />}
    </button>
  )
}

const ENDS = ['pointerup', 'pointercancel'] as const
