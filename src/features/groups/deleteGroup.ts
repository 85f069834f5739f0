import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showDualButtonDialog } from '@/ui/dialogs/DualButtonDialog'
import { changeGroup } from './changeGroup'

/** Asks the user first. Resolves to whether the group was deleted, for everybody. */
export async function deleteGroup(groupId: string, name: string): Promise<boolean> {
  const question = { title: t('deletegroup'), message: name, confirm: t('delete'), isGrave: true }
  if (!(await showDualButtonDialog(question))) return false
  return changeGroup(
    () => find('GroupService').deleteGroup(groupId),
    () => t('erroroccured'),
  )
}
