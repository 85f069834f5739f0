import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showDualButtonDialog } from '@/ui/dialogs/DualButtonDialog'
import { changeGroup } from './changeGroup'

/** Asks first. Ends with whether the user is out of the group. */
export async function leaveGroup(groupId: string, name: string): Promise<boolean> {
  const question = { title: t('leavegroup'), message: name, confirm: t('leave'), isGrave: true }
  if (!(await showDualButtonDialog(question))) return false
  return changeGroup(
    () => find('GroupService').leaveGroup(groupId),
    () => t('unabletoleavegrp'),
  )
}
