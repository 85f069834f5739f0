import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { BubbleFrame } from '../../open/bubbles/BubbleFrame'
import type { BubbleProps } from '../../open/bubbles/ChatBubble'
import { useChat } from '../../open/useChat'
import { KnockCard } from './KnockCard'
import styles from './knockBubbles.module.css'
import { endOfKnock } from './knockRules'
import { useKnocks } from './useKnocks'
import { useTimeLeft } from './useTimeLeft'

/** A knock. Its receiver answers it with a tap. */
export const ChatBubbleKnockKnockRequest = observer(function ChatBubbleKnockKnockRequest(
  props: BubbleProps,
) {
  const { message } = props
  const isMine = useChat().isMine(message)
  const knocks = useKnocks()
  const left = useTimeLeft(endOfKnock(message))
  if (knocks.isHidden(message)) return null
  if (left < 0) return isMine ? null : <p className={styles.expired}>{t('kk_expired')}</p>
  return (
    <BubbleFrame
      {...props}
      isPlain
      look="bare"
      className={styles.knock}
      onTap={() => (isMine ? undefined : knocks.answer(message))}
    >
      <KnockCard message={message} text={t('knock_knock')} left={left} />
    </BubbleFrame>
  )
})
