import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { IonContent } from '@/ui/ionic/IonContent'
import { RefreshableList } from '@/ui/lists/RefreshableList'
import { Rows } from '@/ui/lists/Rows'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { useArgument } from '@/ui/page/PageContext'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import { iconOf } from '@/ui/pictures/pictures'
import { CustomTileWidget } from '@/ui/tiles/CustomTileWidget'
import { useTutorial } from '@/ui/tutorial/useTutorial'
import styles from './LocationSharing.module.css'
import { LocationSharingController } from './LocationSharingController'

/** The people who may see a child's location. */
export const LocationSharing = observer(function LocationSharing() {
  const child = useArgument('/locationSharing')
  const controller = useController(
    () => new LocationSharingController(child),
    'LocationSharingController',
  )
  const add = useRef<HTMLSpanElement>(null)
  const storage = find('LocalStorage')
  useTutorial({
    wasShown: storage.locationSharingMode,
    remember: () => storage.setLocationSharing(),
    targets: [{ at: add, text: t('Click_to_add_contact_for_location_sharing') }],
  })
  return (
    <>
      <CustomAppBar
        title={t('Location_sharing')}
        actions={
          <span ref={add}>
            <IconButton
              icon={iconOf('plus')!}
              label={t('add')}
              onClick={() => find('Navigator').open('/contactSelectionPage', child.token)}
            />
          </span>
        }
      />
      <IonContent>
        <div className={styles.child}>
          <CustomAvatar size={80} avatar={controller.avatar} />
          <strong>{controller.name}</strong>
          <bdi>{controller.username}</bdi>
        </div>
        <h2 className={styles.heading}>{t('Who_can_see_my_child_location')}</h2>
        <p className={styles.explanation}>
          <Picture name="LocationSharing" size={28} />
          {t('location_sharing_dialogue')}
        </p>
        <RefreshableList controller={controller}>
          {() => (
            <Rows of={controller.list} keyOf={({ usertoken }) => usertoken}>
              {({ usertoken, useravatar, userfullname, userphone }) => (
                <CustomTileWidget
                  avatar={useravatar}
                  title={userfullname}
                  subtitle={userphone}
                  onDelete={() => controller.deleteLocationShare(usertoken)}
                />
              )}
            </Rows>
          )}
        </RefreshableList>
      </IonContent>
    </>
  )
})
