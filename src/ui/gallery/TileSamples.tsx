import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { ControlTile } from '../tiles/ControlTile'
import { CustomPopupMenuItem } from '../tiles/CustomPopupMenuItem'
import { CustomTileWidget } from '../tiles/CustomTileWidget'
import { EditTileWidget } from '../tiles/EditTileWidget'
import { GuideTile } from '../tiles/GuideTile'
import { LineRow } from '../tiles/LineRow'
import { SetupModeTile } from '../tiles/SetupModeTile'
import { ViewRolesWidget } from '../tiles/ViewRolesWidget'
import styles from './GalleryPage.module.css'
import { Section } from './Section'

const nothing = () => {}
export const roleNames = () => [
  t('label_family'),
  t('label_friends'),
  t('label_besties'),
  t('label_acquaintances'),
]

export function TileSamples() {
  const [isOn, setOn] = useState(true)
  return (
    <>
      <Section title="GuideTile">
        <div>
          <GuideTile title={t('link_a_zorvan_nubo')} onTap={nothing} isDone />
          <GuideTile title={t('choose_profile_picture')} onTap={nothing} isHighlighted />
          <GuideTile title={t('permission_required_to_select')} onTap={nothing} />
          <GuideTile title={t('school')} onTap={nothing} isDone isHighlighted />
        </div>
      </Section>
      <Section title="ControlTile">
        <div className={styles.edgeToEdge}>
          <ControlTile
            icon="mobile"
            title={t('mobile_phone_number')}
            trailing="+49 151 2345678"
            onTap={nothing}
            hasDivider
          />
          <ControlTile
            icon="activity"
            title={t('activity')}
            value={isOn}
            onToggle={setOn}
            hasDivider
          />
          <ControlTile icon="bell-line" title={t('version')} onTap={nothing} />
        </div>
      </Section>
      <Section title="LineRow">
        <div className={styles.edgeToEdge}>
          <LineRow onTap={nothing}>{t('school')}</LineRow>
          <LineRow onTap={nothing} isChosen>
            {t('label_family')}
          </LineRow>
        </div>
      </Section>
      <Section title="SetupModeTile, CustomTileWidget">
        <div className={styles.edgeToEdge}>
          <SetupModeTile
            title="07:15"
            subtitle={t('school')}
            days={[1, 2, 3, 4, 5]}
            isActive={isOn}
            onToggle={setOn}
            onDelete={nothing}
            onTap={nothing}
          />
          <CustomTileWidget title="Mia" subtitle="+49 151 2345678" onDelete={nothing} />
          <CustomTileWidget
            avatar={`${location.origin}/assets/images/default-avatar.svg`}
            title="Theodor-Maximilian von und zu Rosenberg"
            subtitle="theodor.maximilian.von.rosenberg@example.com"
            onDelete={nothing}
          />
        </div>
      </Section>
      <Section title="EditTileWidget, CustomPopupMenuItem, ViewRolesWidget">
        <div className={styles.edgeToEdge}>
          <EditTileWidget title={t('edit')} icon="edit" onTap={nothing} />
          <EditTileWidget title={t('save')} icon="download" onTap={nothing} />
          <EditTileWidget title={t('delete')} icon="delete" onTap={nothing} />
        </div>
        <div className={styles.menu} role="menu">
          <CustomPopupMenuItem title={t('search')} icon="icon-qr" onTap={nothing} hasDivider />
          <CustomPopupMenuItem
            title={t('choose_profile_picture')}
            icon="icon-new-chat"
            onTap={nothing}
          />
        </div>
        <ViewRolesWidget
          roles={['1', '2']}
          label={roleNames().slice(0, 2).join()}
          onTap={nothing}
        />
      </Section>
    </>
  )
}
