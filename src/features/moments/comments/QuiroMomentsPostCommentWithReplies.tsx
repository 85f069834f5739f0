import type { ReactNode } from 'react'
import styles from './QuiroMomentsPostCommentWithReplies.module.css'

interface Props {
  /** The comment that this one replies to. */
  comment: ReactNode
  children: ReactNode
}

/** A comment on the edge of a box with its replies. */
export function QuiroMomentsPostCommentWithReplies({ comment, children }: Props) {
  return (
    <div className={styles.box}>
      <div className={styles.comment}>{comment}</div>
      {children}
    </div>
  )
}
