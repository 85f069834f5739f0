import { observer } from 'mobx-react-lite'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { MemberAvatar } from '../../people/MemberAvatar'
import type { BlurbMessageType } from '../messageRuns'
import { useChat } from '../useChat'
import styles from './Author.module.css'

interface Props {
  message: ChatMessage
}

/** The sender's name, above the first of their consecutive messages. */
export const AuthorName = observer(function AuthorName({ message }: Props) {
  const chat = useChat()
  return (
    // Hidden from screen readers, since the bubble's label starts with the name.
    <bdi className={styles.name} aria-hidden>
      {message.sname || chat.nameOf(message.from)}
    </bdi>
  )
})

/**
 * The sender's picture, beside the last of their consecutive messages. Beside the others its space
 * stays empty.
 */
export function AuthorPicture({ message, blurb }: Props & { blurb: BlurbMessageType }) {
  const isLast = blurb === 'single' || blurb === 'last'
  return <span className={styles.picture}>{isLast && <Picture message={message} />}</span>
}

const Picture = observer(function Picture({ message }: Props) {
  const { from, avatar, sname: name } = message
  const member = useChat().people.get(from) ?? { avatar, name }
  return <MemberAvatar member={member} radius={20} />
})
