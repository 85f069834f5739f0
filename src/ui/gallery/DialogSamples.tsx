import { t } from '@/core/texts/translations'
import { wait } from '@/core/wait'
import { DialogUtils } from '../dialogs/DialogUtils'
import { showDualButtonDialog } from '../dialogs/DualButtonDialog'
import { showMessageDialog } from '../dialogs/MessageDialog'
import { showPermissionDeniedDialog } from '../dialogs/PermissionDeniedDialog'
import { showPositiveNegativeDialog } from '../dialogs/PositiveNegativeDialog'
import { showPositiveNegativeDialog2 } from '../dialogs/PositiveNegativeDialog2'
import { Show } from '../dialogs/Show'
import { ToastUtils } from '../dialogs/ToastUtils'
import { CustomButton } from '../form/CustomButton'
import styles from './GalleryPage.module.css'
import { Section } from './Section'

const frequencies = [5, 10, 15, 30, 60].map((id) => ({ id, label: `${id} min` }))

const question = () => ({
  title: t('discard_changes'),
  message: t('discard_changes_confirmation'),
  positive: t('discard_option'),
  negative: t('cancel'),
})

const samples: Record<string, () => unknown> = {
  MessageDialog: () => showMessageDialog(t('erroroccured')),
  PositiveNegativeDialog: () => showPositiveNegativeDialog(question()),
  PositiveNegativeDialog2: () => showPositiveNegativeDialog2(question()),
  DualButtonDialog: () =>
    showDualButtonDialog({
      title: t('discard_changes'),
      message: t('discard_changes_confirmation'),
    }),
  PermissionDeniedDialog: () =>
    showPermissionDeniedDialog({
      title: t('permission_denied'),
      description: t('camera_desc'),
      positive: t('open_settings'),
      negative: t('dismiss'),
    }),
  showPicker: () => DialogUtils.showPicker(t('activity'), frequencies, frequencies[2]),
  showPickerDialog: () => DialogUtils.showPickerDialog({ pick: async () => undefined }),
  'showDatePickerDialog, dob': () =>
    DialogUtils.showDatePickerDialog(t('birth_date'), { dob: true, initialDate: '2018-05-14' }),
  showDatePickerDialog: () => DialogUtils.showDatePickerDialog(t('today')),
  'Show.during': () => Show.during(() => wait(2000)),
  showToastSuccess: () => ToastUtils.showToastSuccess(t('success')),
  'showToastSuccess, icon': () =>
    ToastUtils.showToastSuccess(t('internet_restored'), { icon: 'wifi' }),
  showToastAlert: () => ToastUtils.showToastAlert(t('connection_error'), { short: false }),
  showToastInfo: () => ToastUtils.showToastInfo(t('please_wait_a_moment')),
  showToastWarning: () => ToastUtils.showToastWarning(t('permission_required_to_select')),
}

export function DialogSamples() {
  return (
    <Section title="Dialogs, sheets, loading, toasts">
      <div className={styles.row} dir="ltr">
        {Object.entries(samples).map(([name, open]) => (
          <CustomButton key={name} look="soft" isSmall onClick={open}>
            {name}
          </CustomButton>
        ))}
      </div>
    </Section>
  )
}
