import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showPositiveNegativeDialog } from '@/ui/dialogs/PositiveNegativeDialog'

/**
 * Asks for the permission to show calls over other apps. It is granted on a page of the phone's
 * settings, so a dialog explains that first.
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
