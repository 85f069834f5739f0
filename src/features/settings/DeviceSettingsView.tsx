import { observer } from 'mobx-react-lite'
import { useContext, useEffect } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { openDevice, scanDevice } from '@/features/other-devices/openDevice'
import { SettingsHelperWidget } from '@/ui/tiles/SettingsHelperWidget'
import { HeaderText } from '@/ui/page/HeaderText'
import { OpenedContext } from '@/ui/page/OpenedContext'
import styles from './SettingsPage.module.css'

/** Other devices, such as picture frames, with a row to add one. */
export const DeviceSettingsView = observer(function DeviceSettingsView() {
  const controller = find('DeviceSettingsController')
  const opened = useContext(OpenedContext)
  useEffect(() => void opened.then(() => controller.getZubDevices()), [controller, opened])
  return (
    <>
      <HeaderText>{t('device')}</HeaderText>
      <div className={styles.card}>
        {controller.zubDevices.map((device) => (
          <SettingsHelperWidget
            key={device.serialnumber}
            title={device.devicedescription}
            picture={`device-${device.devicetype}`}
            subtitle={device.additionaldescription}
            hasDivider
            onTap={() => openDevice(device)}
          />
        ))}
        <SettingsHelperWidget
          title={t('device')}
          avatar="plus"
          fontSize={17}
          onTap={() => scanDevice(find('Session').accessToken)}
        />
      </div>
    </>
  )
})
