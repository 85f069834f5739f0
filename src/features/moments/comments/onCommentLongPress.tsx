import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { haptics } from '@/platform/device/haptics'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { Button } from '@/ui/form/Button'
import { Picture } from '@/ui/pictures/Picture'
import type { PictureName } from '@/ui/pictures/pictures'
import { readComment } from '../readComment'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import type { Topcomments } from '../records/Topcomments'
import { invokeCommentBottomSheet } from './invokeCommentBottomSheet'
import styles from './onCommentLongPress.module.css'

interface Entry {
  name: string
  icon: PictureName
  isOffered: boolean
  act: () => unknown
}

/** Opens the menu of a comment, unless it would be empty. */
export async function onCommentLongPress(
  post: QuiroMomentsModel,
  comment: Topcomments,
  { isCommentReply = false } = {},
): Promise<void> {
  haptics.heavy()
  const isOwn = comment.token === find('Session').accessToken
  const isSpoken = readComment(comment.comment ?? '').kind === 'voice'
  const all: Entry[] = [
    {
      name: t('edit'),
      icon: 'edit',
      isOffered: isOwn && !isSpoken,
      act: () => invokeCommentBottomSheet(post, { selectedCommentToEdit: comment }),
    },
    {
      name: t('reply_shoutout'),
      icon: 'restart-watch',
      isOffered: !isCommentReply,
      act: () =>
        invokeCommentBottomSheet(post, { parentCommentId: comment.id, parentName: comment.name }),
    },
    {
      name: t('delete'),
      icon: 'delete',
      isOffered: isOwn,
      act: () => find('Posts').onDeleteComment(post, comment),
    },
  ]
  const entries = all.filter(({ isOffered }) => isOffered)
  if (entries.length === 0) return
  const chosen = await dialogStack.open<Entry>(
    (close) => (
      <div className={styles.menu}>
        {entries.map((entry) => (
          <Button key={entry.name} onClick={() => close(entry)}>
            <Picture name={entry.icon} size={24} />
            {entry.name}
          </Button>
        ))}
      </div>
    ),
    { label: t('ShoutOut'), corner: 20 },
  )
  await chosen?.act()
}
