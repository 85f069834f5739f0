import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showDualButtonDialog } from '@/ui/dialogs/DualButtonDialog'
import type { PostUpload } from './PostUpload'

/** Lets go of a post that has never arrived, once the user has confirmed it. */
export async function showDiscardPost(upload: PostUpload): Promise<void> {
  const isSure = await showDualButtonDialog({
    title: t('discard_option'),
    message: t('are_you_sure'),
    confirm: t('discard_option'),
    isGrave: true,
  })
  if (isSure) await find('PostUploads').discard(upload)
}
