import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { useArgument } from '@/ui/page/PageContext'
import { Picture } from '@/ui/pictures/Picture'
import { LineRow } from '@/ui/tiles/LineRow'
import { SlidingRow } from '@/ui/tiles/SlidingRow'
import type { SafeZoneModel } from '../records/SafeZoneModel'
import { SettingListPage } from '../setting-list/SettingListPage'
import { colourOf, signColourOn } from './colourCode'
import { SafeZoneController } from './SafeZoneController'
import styles from './SafeZonePage.module.css'

/** The safe zones of one watch. Parents are notified when the child enters or leaves one. */
export const SafeZonePage = observer(function SafeZonePage() {
  const opened = useArgument('/safeZonePage')
  const controller = useController(() => new SafeZoneController(opened.imei))
  const storage = find('LocalStorage')
  const open = async (zone?: SafeZoneModel) => {
    const place = zone && { latitude: zone.latitude, longitude: zone.longitude, model: zone }
    await find('Navigator').open('/newSafeZonePage', { ...opened, ...place })
    // Even a save without a response may have succeeded.
    await controller.reload()
  }
  return (
    <SettingListPage
      title={t('safe_zone')}
      empty={{ image: 'empty-safe-zone', message: t('no_safe_zones_yet') }}
      tutorial={{
        text: t('click_to_add_a_safe_zones'),
        wasShown: storage.tutorialSafeZone,
        remember: () => storage.setTutorialSafeZone(),
      }}
      controller={controller}
      entries={controller.list}
      onAdd={() => open()}
    >
      {(zone) => {
        const background = colourOf(zone.colorcode)
        return (
          <SlidingRow onDelete={() => controller.deleteTile(zone)}>
            <LineRow onTap={() => open(zone)}>
              <span className={styles.sign} style={{ background, color: signColourOn(background) }}>
                <Picture name="safezones" size={24} />
              </span>
              <span className={styles.label}>{zone.label}</span>
              <span>{zone.radius ?? 0}m</span>
            </LineRow>
          </SlidingRow>
        )
      }}
    </SettingListPage>
  )
})
