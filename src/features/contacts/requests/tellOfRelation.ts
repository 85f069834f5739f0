import { inBackground } from '@/core/inBackground'
import { t } from '@/core/texts/translations'
import type { Answer } from '@/platform/http/BaseService'
import type { StateController } from '@/ui/controllers/StateController'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { reloadContacts } from '../relationTo'

/**
 * Sends a request, or the answer to one, while the user waits. Once the server has taken it, its
 * words are shown and the contacts come anew. Ends with whether it has; going back is up to the page.
 */
export async function tellOfRelation(
  controller: StateController,
  tell: () => Answer,
): Promise<boolean> {
  const entity = await Show.during(tell)
  if (!controller.checkEntity(entity)) return false
  ToastUtils.showToastSuccess(entity.message || t('success'))
  inBackground('tellOfRelation', reloadContacts())
  return true
}
