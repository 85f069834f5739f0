import { observer } from 'mobx-react-lite'
import type { QuiroMomentsCommentController } from './QuiroMomentsCommentController'
import styles from './CommentCharacterCount.module.css'

/** The remaining characters or emoji, in a ring that fills. */
export const CommentCharacterCount = observer(function CommentCharacterCount(props: {
  controller: QuiroMomentsCommentController
}) {
  const { remainingCharacters, circularProgressValue } = props.controller
  const used = Math.min(1, 1 - circularProgressValue)
  return (
    <span
      className={styles.ring}
      style={{ backgroundImage: `conic-gradient(#aaaaaa ${used}turn, var(--accent-bright) 0)` }}
    >
      <span>{remainingCharacters}</span>
    </span>
  )
})
