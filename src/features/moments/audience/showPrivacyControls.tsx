import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { SheetHeader } from '@/ui/dialogs/SheetHeader'
import { Show } from '@/ui/dialogs/Show'
import { EditTileWidget } from '@/ui/tiles/EditTileWidget'
import { showDeletePost } from '../card/showDeletePost'
import { editPost } from '../composer/editPost'
import { saveMedia } from '../posts/saveMedia'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { Audience } from './Audience'
import { RolesProgressIconSlider } from './RolesProgressIconSlider'
import styles from './showPrivacyControls.module.css'

/** Opens the sheet for a post that the user may manage: audience, edit, save, delete. */
export async function showPrivacyControls(post: QuiroMomentsModel): Promise<void> {
  const action = await dialogStack.open<() => unknown>(
    (close) => <QuiroMomentsPostPrivacyControls post={post} onClose={close} />,
    { form: 'sheet', label: t('group_category'), corner: 10 },
  )
  await action?.()
}

interface Props {
  post: QuiroMomentsModel
  /** Closes the sheet with the chosen action. */
  onClose: (next?: () => unknown) => void
}

const QuiroMomentsPostPrivacyControls = observer(function Controls({ post, onClose }: Props) {
  const [audience] = useState(() => new Audience(post))
  const save = async () => {
    const roleIds = audience.selectedRoleId
    // The audience is unchanged, or the roles are still unknown.
    if (roleIds.length === 0 || !audience.isChanged) return
    const { success } = await Show.during(() => find('Posts').updateViewRole(post, roleIds))
    if (success) onClose()
  }
  return (
    <div className={styles.controls}>
      <SheetHeader
        title={t('group_category')}
        onCancel={() => onClose()}
        onDone={save}
        done={t('save')}
      />
      <p>{t('who_can_see_your_post')}</p>
      <RolesProgressIconSlider audience={audience} />
      <div className={styles.actions}>
        <EditTileWidget
          title={t('edit_post')}
          icon="edit"
          onTap={() => onClose(() => editPost(post))}
        />
        <EditTileWidget
          title={t('download')}
          icon="download"
          onTap={() => onClose(() => saveMedia(post))}
        />
        <EditTileWidget
          title={t('delete')}
          icon="delete"
          onTap={() => onClose(() => showDeletePost(post))}
        />
      </div>
    </div>
  )
})
