import type { ReactNode } from 'react'
import styles from './QuiroMomentsPostCommentWithReplies.module.css'

interface Props {
  /** The comment that is answered. */
  comment: ReactNode
  children: ReactNode
}

/** A comment on the edge of a box with its answers. */
export function QuiroMomentsPostCommentWithReplies({ comment, children }: Props) {
  return (
    <div className={styles.box}>
      <div className={styles.comment}>{comment}</div>
      {children}
    </div>
  )
}
