import { observer } from 'mobx-react-lite'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { MemberAvatar } from '../../people/MemberAvatar'
import type { BlurbMessageType } from '../messageRuns'
import { useChat } from '../useChat'
import styles from './Author.module.css'

interface Props {
  message: ChatMessage
}

/** Whose words these are, at the top of the first of several. */
export const AuthorName = observer(function AuthorName({ message }: Props) {
  const chat = useChat()
  return (
    // The bubble's own name begins with it.
    <bdi className={styles.name} aria-hidden>
      {message.sname || chat.nameOf(message.from)}
    </bdi>
  )
})

/** Stands beside the last of several messages; beside the others its place stays free. */
export function AuthorPicture({ message, blurb }: Props & { blurb: BlurbMessageType }) {
  const isLast = blurb === 'single' || blurb === 'last'
  return <span className={styles.picture}>{isLast && <Picture message={message} />}</span>
}

const Picture = observer(function Picture({ message }: Props) {
  const { from, avatar, sname: name } = message
  const member = useChat().people.get(from) ?? { avatar, name }
  return <MemberAvatar member={member} radius={20} />
})
