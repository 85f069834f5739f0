import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showDualButtonDialog } from '@/ui/dialogs/DualButtonDialog'
import { changeGroup } from './changeGroup'

/**
 * Deletes the group for everybody, after the user has confirmed. Resolves to whether it was deleted.
 */
export async function deleteGroup(groupId: string, name: string): Promise<boolean> {
  const question = { title: t('deletegroup'), message: name, confirm: t('delete'), isGrave: true }
  if (!(await showDualButtonDialog(question))) return false
  return changeGroup(
    () => find('GroupService').deleteGroup(groupId),
    () => t('erroroccured'),
  )
}
