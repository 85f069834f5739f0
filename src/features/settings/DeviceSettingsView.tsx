import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import type { ZubDevice } from '@/features/children/records/ZubDevice'
import { SettingsHelperWidget } from '@/ui/tiles/SettingsHelperWidget'
import { HeaderText } from './HeaderText'
import styles from './SettingsPage.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    '/deviceInformationPage': ZubDevice
  }
}

/** The maker's other devices, and the way to one more. */
export const DeviceSettingsView = observer(function DeviceSettingsView() {
  const { zubDevices } = find('DeviceSettingsController')
  return (
    <>
      <HeaderText>{t('device')}</HeaderText>
      <div className={styles.card}>
        {zubDevices.map((device) => (
          <SettingsHelperWidget
            key={device.serialnumber}
            title={device.devicedescription}
            picture={`device-${device.devicetype}`}
            subtitle={device.additionaldescription}
            hasDivider
            onTap={() => find('Navigator').open('/deviceInformationPage', device)}
          />
        ))}
        <SettingsHelperWidget
          title={t('device')}
          avatar="plus"
          fontSize={17}
          onTap={() =>
            find('Navigator').open('/qrScannerPage', {
              type: 'device',
              token: find('Session').accessToken,
            })
          }
        />
      </div>
    </>
  )
})
