import { reportError } from '@/core/reportError'
import { t } from '@/core/texts/translations'
import { isNoConnection } from '@/platform/line/NoConnection'
import { internetLookUp } from '@/ui/dialogs/internetLookUp'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'

/**
 * Changes a group while the user waits; offline it isn't tried. Resolves to whether it is done. If not, the
 * user was told why, in the sentence that `failure` makes of the reason.
 */
export async function changeGroup(
  change: () => Promise<unknown>,
  failure: (reason: string) => string,
): Promise<boolean> {
  return Show.during(async () => {
    if (!(await internetLookUp())) return false
    try {
      await change()
      return true
    } catch (error) {
      reportError('changeGroup', error)
      const reason = error instanceof Error ? error.message : String(error)
      ToastUtils.showToastAlert(
        isNoConnection(error) ? t('no_internet_connection') : failure(reason),
      )
      return false
    }
  })
}
