import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { GuideTile } from '@/ui/tiles/GuideTile'
import { showBottomSheetLinkDevice } from './BottomSheetLinkDevice'
import { linkDeviceTypes, titleOf, type LinkDeviceType } from './LinkDeviceType'
import styles from './sheets.module.css'

/** Asks which kind of device to link, and then to whom. */
export async function showBottomSheetScanCode(): Promise<void> {
  const type = await dialogStack.open<LinkDeviceType>(
    (close) => <BottomSheetScanCode onChoose={close} />,
    { form: 'sheet', label: t('select_device_scan') },
  )
  if (type) await showBottomSheetLinkDevice(type)
}

function BottomSheetScanCode({ onChoose }: { onChoose: (type: LinkDeviceType) => void }) {
  const hasCameras = find('RemoteConfig').getBool('showCameraQr')
  return (
    <div className={styles.sheet}>
      <h2>{t('select_device_scan')}</h2>
      {linkDeviceTypes
        .filter((type) => type !== 'camera' || hasCameras)
        .map((type) => (
          <GuideTile key={type} title={titleOf(type)} onTap={() => onChoose(type)} />
        ))}
    </div>
  )
}
