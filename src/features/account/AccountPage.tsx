import { informationCircle, linkOutline, lockClosed, removeCircle } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { openOwnProfile } from '@/features/children/profile/openOwnProfile'
import { Button } from '@/ui/form/Button'
import { IonContent } from '@/ui/ionic/IonContent'
import { IonFooter } from '@/ui/ionic/IonFooter'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { SettingsHelperWidget } from '@/ui/tiles/SettingsHelperWidget'
import { AccountOwner } from './AccountOwner'
import styles from './AccountPage.module.css'

const green = { iconColor: 'var(--good)', hasDivider: true }
const red = { iconColor: 'var(--alarm)' }

/** The signed-in user's account, with the button to sign out. */
export const AccountPage = observer(function AccountPage() {
  const profile = find('ProfileController')
  // Read once: the page is still visible while signing out closes the session.
  const [isAdult] = useState(() => find('Session').isAdult)
  const navigator = find('Navigator')
  const { avatar, username } = find('Session').userModel ?? {}
  return (
    <>
      <CustomAppBar title={t('your_account')} />
      <IonContent>
        <AccountOwner avatar={avatar} username={username} />
        <SettingsHelperWidget
          title={t('account_information')}
          icon={informationCircle}
          {...green}
          onTap={isAdult ? () => navigator.open('/editAdultProfilePage') : openOwnProfile}
        />
        {isAdult && (
          <>
            <SettingsHelperWidget
              title={t('change_your_password')}
              icon={lockClosed}
              {...green}
              onTap={() => navigator.open('/changePasswordPage')}
            />
            <SettingsHelperWidget
              title={t('linked_accounts')}
              icon={linkOutline}
              {...green}
              onTap={() => navigator.open('/linkedAccountsPage')}
            />
            <SettingsHelperWidget
              title={t('delete_your_account')}
              icon={removeCircle}
              {...red}
              hasDivider
              onTap={() => navigator.open('/deleteAccountPage')}
            />
          </>
        )}
      </IonContent>
      <IonFooter className="ion-no-border">
        <Button className={styles.logout} onClick={() => profile.logout()}>
          {t('logOut')}
        </Button>
      </IonFooter>
    </>
  )
})
