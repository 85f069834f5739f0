import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { ZendeskUtils } from '@/features/help-desk/ZendeskUtils'
import { SettingsHelperWidget } from '@/ui/tiles/SettingsHelperWidget'
import { HeaderText } from '@/ui/page/HeaderText'
import styles from './SettingsPage.module.css'

/** The rows for the general settings and the help desk. */
export const PreferenceSettingsView = observer(function PreferenceSettingsView() {
  const hasHelpDesk = !find('ProfileController').zendeskDisabled
  return (
    <>
      <HeaderText>{t('preference_assistance')}</HeaderText>
      <div className={styles.card}>
        <SettingsHelperWidget
          title={t('general')}
          picture="general_2x"
          fontSize={17}
          hasDivider={hasHelpDesk}
          onTap={() => find('Navigator').open('/generalPage')}
        />
        {hasHelpDesk && (
          <SettingsHelperWidget
            title={t('helpdesk')}
            picture="icon-helpdesk"
            fontSize={17}
            badge={find('ZendeskController').unreadCount}
            onTap={() => ZendeskUtils.show()}
          />
        )}
      </div>
    </>
  )
})
