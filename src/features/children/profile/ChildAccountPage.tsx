import { flash, informationCircle, removeCircle } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { AccountOwner } from '@/features/account/AccountOwner'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { SettingsHelperWidget } from '@/ui/tiles/SettingsHelperWidget'
import { profileOf } from './EditProfileArguments'

/** A parent's settings for a child's account. */
export const ChildAccountPage = observer(function ChildAccountPage() {
  const opened = useArgument('/childAccountPage')
  // The list is newer than the argument if the profile was changed from here.
  const listed = find('ChildListController').childItem(opened.token ?? '')
  const child = listed.token ? profileOf(listed) : opened
  const navigator = find('Navigator')
  return (
    <>
      <CustomAppBar title={t('child_account_settings')} />
      <IonContent>
        <AccountOwner avatar={child.avatar} name={child.fullName} username={child.username} />
        <SettingsHelperWidget
          title={t('account_information')}
          icon={informationCircle}
          iconColor="var(--good)"
          hasDivider
          onTap={() => navigator.open('/childDetailsPage', child)}
        />
        <SettingsHelperWidget
          title={t('preset_text_setting')}
          icon={flash}
          iconColor="var(--good)"
          hasDivider
          onTap={() => navigator.open('/presetTextSettings', child.token ?? '')}
        />
        <SettingsHelperWidget
          title={t('delete_child_account')}
          icon={removeCircle}
          iconColor="var(--alarm)"
          hasDivider
          onTap={() => navigator.open('/deleteChildAccountPage', child)}
        />
      </IonContent>
    </>
  )
})
