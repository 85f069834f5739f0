import { observer } from 'mobx-react-lite'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { MemberAvatar } from '../../people/MemberAvatar'
import type { BlurbMessageType } from '../messageRuns'
import { useChat } from '../useChat'
import styles from './Author.module.css'

interface Props {
  message: ChatMessage
  blurb: BlurbMessageType
}

/** Whose words these are, at the top of the first of several; a voice is known by its sound. */
export const AuthorName = observer(function AuthorName({ message, blurb }: Props) {
  const chat = useChat()
  if (message.type === MessageType.audio || (blurb !== 'single' && blurb !== 'first')) return null
  return (
    // The bubble's own name begins with it.
    <bdi className={styles.name} aria-hidden>
      {message.sname || chat.nameOf(message.from)}
    </bdi>
  )
})

/** Stands beside the last of several messages; beside the others its place stays free. */
export const AuthorPicture = observer(function AuthorPicture({ message, blurb }: Props) {
  const { from, avatar, sname: name } = message
  const member = useChat().people.get(from) ?? { avatar, name }
  return (
    <span className={styles.picture}>
      {(blurb === 'single' || blurb === 'last') && <MemberAvatar member={member} radius={20} />}
    </span>
  )
})
