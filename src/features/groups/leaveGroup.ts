import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showDualButtonDialog } from '@/ui/dialogs/DualButtonDialog'
import { changeGroup } from './changeGroup'

/** Asks the user first. Resolves to whether the user has left the group. */
export async function leaveGroup(groupId: string, name: string): Promise<boolean> {
  const question = { title: t('leavegroup'), message: name, confirm: t('leave'), isGrave: true }
  if (!(await showDualButtonDialog(question))) return false
  return changeGroup(
    () => find('GroupService').leaveGroup(groupId),
    () => t('unabletoleavegrp'),
  )
}
