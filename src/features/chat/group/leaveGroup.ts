import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showDualButtonDialog } from '@/ui/dialogs/DualButtonDialog'
import { changeGroup } from './changeGroup'

/** Leaves the group after the user has confirmed. Resolves to whether the user has left. */
export async function leaveGroup(groupId: string, name: string): Promise<boolean> {
  const question = { title: t('leavegroup'), message: name, confirm: t('leave'), isGrave: true }
  if (!(await showDualButtonDialog(question))) return false
  return changeGroup(
    () => find('GroupService').leaveGroup(groupId),
    () => t('unabletoleavegrp'),
  )
}
