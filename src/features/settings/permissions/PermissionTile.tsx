import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { CustomSwitch } from '@/ui/form/CustomSwitch'
import { Picture } from '@/ui/pictures/Picture'
import type { PermissionModel } from './PermissionModel'
import styles from './PermissionTile.module.css'

/** A permission with a switch that asks for it. Only the phone's settings can revoke it. */
export const PermissionTile = observer(function PermissionTile({
  permission,
}: {
  permission: PermissionModel
}) {
  const { icon, title, description, isGranted, request } = permission
  const toggle = () =>
    isGranted() ? ToastUtils.showToastInfo(t('revoke_permission_desc')) : request()
  return (
    <section className={`${styles.tile} ${isGranted() ? styles.granted : ''}`}>
      <Picture name={icon} size={30} className={styles.icon} />
      <h3>{t(title)}</h3>
      <CustomSwitch value={isGranted()} label={t(title)} onToggle={toggle} />
      {!isGranted() && <p>{t(description)}</p>}
    </section>
  )
})
