import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showPositiveNegativeDialog } from '@/ui/dialogs/PositiveNegativeDialog'

/**
 * Asks whether the app may appear on top of other apps. That is allowed on a page of the phone's settings,
 * so a dialog explains it first.
 */
export function requestOverlayPermission(): Promise<boolean> {
  return find('PermissionHelper').getOverlayPermission(() =>
    showPositiveNegativeDialog({
      message: t('overlay_permission_required'),
      positive: t('acpt'),
      negative: t('rjt'),
    }),
  )
}
