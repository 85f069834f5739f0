import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { HeaderText } from '@/ui/page/HeaderText'
import settings from '../SettingsPage.module.css'
import { PermissionController } from './PermissionController'
import { PermissionTile } from './PermissionTile'

/** Lists the app's permissions, and asks for missing ones. */
export const PermissionsPage = observer(function PermissionsPage() {
  const { permissions } = useController(() => new PermissionController())
  return (
    <>
      <CustomAppBar title={t('permissions')} />
      <IonContent className={settings.page}>
        <div className={settings.sections}>
          <HeaderText>{t('manage_permission_access')}</HeaderText>
          <div className={settings.card}>
            {permissions.map((permission) => (
              <PermissionTile key={permission.title} permission={permission} />
            ))}
          </div>
        </div>
      </IonContent>
    </>
  )
})
