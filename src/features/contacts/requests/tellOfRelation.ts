import { inBackground } from '@/core/inBackground'
import { t } from '@/core/texts/translations'
import type { Answer } from '@/platform/http/BaseService'
import type { StateController } from '@/ui/controllers/StateController'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { reloadContacts } from '../relationTo'

/**
 * Sends a request, or the answer to one, while the user waits. Once the server has taken it, its
 * words are shown and the contacts come anew. Resolves to whether the page is done; going back is up
 * to it. `lookWhetherGone` succeeds when the other parent, or another phone, has answered already.
 */
export async function tellOfRelation(
  controller: StateController,
  tell: () => Answer,
  lookWhetherGone?: () => Answer,
): Promise<boolean> {
  const entity = await Show.during(tell)
  const isTaken = controller.checkEntity(entity)
  if (isTaken) ToastUtils.showToastSuccess(entity.message || t('success'))
  else if (!entity.isAnswer || !(await lookWhetherGone?.())?.success) return false
  inBackground('tellOfRelation', reloadContacts())
  return true
}
