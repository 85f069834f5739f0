import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { asTopcomment, type Topcomments } from '../records/Topcomments'
import { readComment } from '../readComment'
import { ExpandableText } from './ExpandableText'
import { onCommentLongPress } from './onCommentLongPress'
import { QuiroMomentsPostCommentCapsule } from './QuiroMomentsPostCommentCapsule'
import { QuiroMomentsPostCommentWithReplies } from './QuiroMomentsPostCommentWithReplies'
import styles from './QuiroMomentsPostFooter.module.css'
import { QuiroMomentsPostShoutOut } from './QuiroMomentsPostShoutOut'

interface Props {
  post: QuiroMomentsModel
}

/** The caption and the comments of a post. */
export function QuiroMomentsPostFooter({ post }: Props) {
  const { content = '', topcomments = [] } = post
  const isWritten = readComment(content).kind !== 'voice'
  return (
    <footer className={styles.footer}>
      {isWritten && content && <ExpandableText key={content}>{content}</ExpandableText>}
      <div className={styles.comments}>
        {topcomments.map((comment) => (
          <Comment key={comment.id} post={post} comment={comment} />
        ))}
        <QuiroMomentsPostShoutOut post={post} />
      </div>
    </footer>
  )
}

function Comment({ post, comment }: Props & { comment: Topcomments }) {
  const { replies } = comment
  const capsule = (
    <QuiroMomentsPostCommentCapsule
      comment={comment}
      onLongPress={() => onCommentLongPress(post, comment)}
    />
  )
  if (!replies) return capsule
  return (
    <QuiroMomentsPostCommentWithReplies comment={capsule}>
      {replies.map(asTopcomment).map((reply) => (
        <QuiroMomentsPostCommentCapsule
          key={reply.id}
          comment={reply}
          onLongPress={() => onCommentLongPress(post, reply, { isCommentReply: true })}
        />
      ))}
    </QuiroMomentsPostCommentWithReplies>
  )
}
