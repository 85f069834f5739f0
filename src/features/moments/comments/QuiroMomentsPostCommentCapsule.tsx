import { find } from '@/core/registry'
import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { useLongPress } from '@/ui/tiles/useLongPress'
import { showPostUserCard } from '../card/showPostUserCard'
import { readComment } from '../readComment'
import type { Topcomments } from '../records/Topcomments'
import styles from './QuiroMomentsPostCommentCapsule.module.css'
import { QuiroMomentsPostCommentCapsuleVoice } from './QuiroMomentsPostCommentCapsuleVoice'

interface Props {
  comment: Topcomments
  onLongPress: () => unknown
}

/** A comment with its author's picture. */
export function QuiroMomentsPostCommentCapsule({ comment, onLongPress }: Props) {
  const isSpoken = readComment(comment.comment ?? '').kind === 'voice'
  return (
    <div
      role="group"
      aria-label={comment.name}
      tabIndex={0}
      className={`${styles.capsule} ${isSpoken ? styles.spoken : ''}`}
      {...useLongPress(onLongPress)}
    >
      <Commenter comment={comment} />
      <Body comment={comment} />
    </div>
  )
}

function Commenter({ comment }: { comment: Topcomments }) {
  const { avatar, name, usertype, token } = comment
  const picture = <CustomAvatar size={24} avatar={avatar} />
  if (token === find('Session').accessToken) return picture
  return (
    <Button
      className={styles.commenter}
      aria-label={name}
      onClick={() => showPostUserCard(comment, usertype, token)}
    >
      {picture}
    </Button>
  )
}

function Body({ comment: { comment = '', audiowaves } }: { comment: Topcomments }) {
  const body = readComment(comment)
  switch (body.kind) {
    case 'voice':
      return <QuiroMomentsPostCommentCapsuleVoice address={body.url} audiowaves={audiowaves} />
    case 'emoji':
      return body.urls.map((url, place) => (
        <CustomAvatar key={place} size={16} avatar={url} background="none" />
      ))
    case 'text':
      return <span dir="auto">{body.text}</span>
  }
}
