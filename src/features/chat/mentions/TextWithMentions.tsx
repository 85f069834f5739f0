import { observer } from 'mobx-react-lite'
import { useChat } from '../open/useChat'
import { openMember } from '../people/openMember'
import styles from './TextWithMentions.module.css'

interface Props {
  text: string
  isMine: boolean
}

/** The text of a message. In a group, a tap on a mentioned member opens their page. */
export const TextWithMentions = observer(function TextWithMentions({ text, isMine }: Props) {
  const { mentions } = useChat()
  if (!mentions || !text.includes('@')) return text
  return mentions.piecesOf(text).map((piece, index) =>
    typeof piece === 'string' ? (
      piece
    ) : (
      <button
        key={index}
        type="button"
        className={`${styles.mention} ${isMine ? styles.mine : ''}`}
        onClick={(event) => {
          event.stopPropagation()
          void openMember(piece.member)
        }}
      >
        {piece.text}
      </button>
    ),
  )
})
