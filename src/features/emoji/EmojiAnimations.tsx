import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { find } from '@/core/registry'
import { drawingAddress, type DrawingName } from '@/ui/pictures/drawings'
import styles from './EmojiAnimations.module.css'
import { EmojiConfettiAnimation } from './EmojiConfettiAnimation'
import { FlyEmojiAnimation } from './FlyEmojiAnimation'
import { playEmojiSound } from './sounds'

/** The layer above a chat with the flying emoji, their count, and the bursts that others send. */
export const EmojiAnimations = observer(function EmojiAnimations() {
  const flying = find('FlyEmojiUtil')
  const confetti = find('EmojiConfettiUtil')
  useEffect(
    () => () => {
      flying.end()
      confetti.end()
    },
    [flying, confetti],
  )
  return (
    <div className={styles.overlay}>
      {flying.tapCount > 0 && <CounterEmoji />}
      {flying.flyingEmojis.map(({ id, url, from }) => (
        <FlyEmojiAnimation
          key={id}
          emojiUrl={url}
          startPosition={from}
          onEnd={() => flying.animationEnded()}
        />
      ))}
      {confetti.confettiViews.map(({ id, emoji, count }) => (
        <EmojiConfettiAnimation
          key={id}
          emojiUrl={emoji.url!}
          count={count}
          onStart={() => playEmojiSound(emoji.soundurl)}
          onEnd={() => confetti.animationEnded()}
        />
      ))}
    </div>
  )
})

/** The number of taps, in digits that grow and shake. */
const CounterEmoji = observer(function CounterEmoji() {
  const { tapCount, counterHeight } = find('FlyEmojiUtil')
  return (
    <div className={styles.counter} style={{ height: counterHeight }} role="status">
      <span className="only-heard">{tapCount}</span>
      {Array.from(String(tapCount), (digit, place) => (
        <img
          key={place}
          src={drawingAddress(`assets/svgs/number/${digit}.svg` as DrawingName)}
          alt=""
        />
      ))}
    </div>
  )
})
