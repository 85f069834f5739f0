import { observer } from 'mobx-react-lite'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { useChat } from '../../open/useChat'
import { MemberAvatar } from '../../people/MemberAvatar'

/** The picture of the person who knocks or answers. */
export const Sender = observer(function Sender({ message }: { message: ChatMessage }) {
  const { from, sname: name } = message
  return <MemberAvatar member={useChat().people.get(from) ?? { name }} radius={20} />
})
