import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { MapWidget } from '@/ui/map/MapWidget'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { useLeave } from '@/ui/page/useLeave'
import { Picture } from '@/ui/pictures/Picture'
import type { PictureName } from '@/ui/pictures/pictures'
import { LineRow } from '@/ui/tiles/LineRow'
import { chooseZoneLabel } from './chooseZoneLabel'
import { ColourPicker } from './ColourPicker'
import type { NewSafeZoneArguments } from './NewSafeZoneArguments'
import { NewSafeZoneController } from './NewSafeZoneController'
import styles from './NewSafeZonePage.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    '/newSafeZonePage': NewSafeZoneArguments
  }
  interface RouteResults {
    /** The zone was saved. */
    '/newSafeZonePage': true
  }
}

const [SMALLEST, LARGEST] = [300, 1000]

/** Edits a safe zone: its place, size, colour, times and label. */
export const NewSafeZonePage = observer(function NewSafeZonePage() {
  const opened = useArgument('/newSafeZonePage')
  const controller = useController(() => new NewSafeZoneController(opened))
  const leave = useLeave(controller)
  const [isChoosingColour, setChoosingColour] = useState(false)
  const { address, radius, colour, label, time, displayTime } = controller
  const changeLabel = async () => {
    const chosen = await chooseZoneLabel(label)
    if (chosen) controller.setLabel(chosen)
  }
  return (
    <>
      <CustomAppBar
        title={t(controller.isNew ? 'new_safe_zones' : 'safe_zone')}
        onBack={leave}
        actions={
          <CustomButton look="flat" isSmall onClick={() => controller.onSave()}>
            {t('save')}
          </CustomButton>
        }
      />
      <div className={styles.page}>
        <div className={styles.map}>
          <MapWidget
            controller={controller.map}
            onMapCreated={() => controller.onMapCreated()}
            onTap={(place) => controller.onMapTap(place)}
            above={
              address !== undefined && (
                <label className={styles.radius}>
                  <span>{radius}m</span>
                  <input
                    type="range"
                    min={SMALLEST}
                    max={LARGEST}
                    step="any"
                    value={radius}
                    aria-label={t('safe_zone')}
                    onChange={({ target }) => controller.setRadius(target.valueAsNumber)}
                  />
                </label>
              )
            }
            below={
              isChoosingColour && (
                <ColourPicker
                  current={colour}
                  onChoose={(next) => controller.setColour(next)}
                  onClose={() => setChoosingColour(false)}
                />
              )
            }
          />
        </div>
        <Tile icon="label" isEmpty={!label} title={label || t('label')} onTap={changeLabel} />
        <Tile
          icon="clock"
          isEmpty={!time}
          title={displayTime || t('set_time')}
          subtitle={time?.displayDays}
          onTap={() => controller.chooseTime()}
        />
        <Tile
          icon="safezones"
          isEmpty={!address}
          title={address ? <bdi>{address}</bdi> : t('tap_on_the_map_to_choose_a_location')}
        >
          <button
            type="button"
            className={styles.colour}
            aria-label={t('color_picker')}
            onClick={() => setChoosingColour(true)}
          >
            <span style={{ background: colour }} />
          </button>
        </Tile>
      </div>
    </>
  )
})

interface TileProps {
  icon: PictureName
  title: ReactNode
  subtitle?: string
  /** Whether the title is only a hint. */
  isEmpty: boolean
  onTap?: () => unknown
  /** Content at the end of the row. */
  children?: ReactNode
}

function Tile({ icon, title, subtitle, isEmpty, onTap, children }: TileProps) {
  return (
    <LineRow onTap={onTap}>
      <Picture name={icon} size={20} />
      <span className={styles.words}>
        <span className={isEmpty ? styles.hint : undefined}>{title}</span>
        {subtitle && <span className={styles.subtitle}>{subtitle}</span>}
      </span>
      {children}
    </LineRow>
  )
}
