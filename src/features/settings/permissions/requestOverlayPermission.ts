import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { showPositiveNegativeDialog } from '@/ui/dialogs/PositiveNegativeDialog'

/** Calls show over other apps only by a switch on a page of the system, so the user is asked first. */
export function requestOverlayPermission(): Promise<boolean> {
  return find('PermissionHelper').getOverlayPermission(() =>
    showPositiveNegativeDialog({
      message: t('overlay_permission_required'),
      positive: t('acpt'),
      negative: t('rjt'),
    }),
  )
}
