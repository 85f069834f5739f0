import { observer } from 'mobx-react-lite'
import { prettyMonthDay } from '@/core/dates/DateTimeX'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { Button } from '@/ui/form/Button'
import { CustomSwitch } from '@/ui/form/CustomSwitch'
import { IonContent } from '@/ui/ionic/IonContent'
import { RefreshableList } from '@/ui/lists/RefreshableList'
import { Rows } from '@/ui/lists/Rows'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { Drawing } from '@/ui/pictures/Drawing'
import type { GeoLocationTaggingModel } from '../records/GeoLocationTaggingModel'
import type { KidsFrequentLocationModel } from '../records/KidsFrequentLocationModel'
import { categoryOf } from '../SmartLocationCategoryEnum'
import { MySmartLocationController } from './MySmartLocationController'
import { placeDrawing } from './placeDrawing'
import styles from './SmartLocationPage.module.css'

interface Props {
  controller: MySmartLocationController
}

/** The user's saved places, and suggestions from the children's days. */
export const SmartLocationPage = observer(function SmartLocationPage() {
  const controller = useController(
    () => new MySmartLocationController(),
    'MySmartLocationController',
  )
  const places = <Places controller={controller} />
  return (
    <>
      <CustomAppBar title={t('smart_location')} />
      <IonContent>
        <RefreshableList controller={controller} viewEmpty={places}>
          {places}
        </RefreshableList>
      </IonContent>
    </>
  )
})

const Places = observer(function Places({ controller }: Props) {
  const { taggedLocations, frequentLocations, smartLocationOn } = controller
  return (
    <div className={styles.page}>
      {taggedLocations.length > 0 && (
        <section>
          <h2>{t('my_location')}</h2>
          <Rows of={taggedLocations} keyOf={({ id }) => id}>
            {(place) => <MyLocationTile place={place} controller={controller} />}
          </Rows>
        </section>
      )}
      <section>
        <div className={styles.switch}>
          <h2>{t('smart_location')}</h2>
          {smartLocationOn !== undefined && (
            <CustomSwitch
              value={smartLocationOn}
              label={t('smart_location')}
              onToggle={() => controller.toggleSmartLocationStatus()}
            />
          )}
        </div>
        <p className={styles.small}>{t('smart_location_disclaimer')}</p>
        <h2>{t('select_location_to_add')}</h2>
        <Rows
          of={frequentLocations}
          keyOf={({ name, latitude, longitude }) => `${name} ${latitude} ${longitude}`}
        >
          {(place) => <FrequentTile place={place} />}
        </Rows>
        {frequentLocations.length === 0 && <p className={styles.small}>{t('no_data')}</p>}
      </section>
    </div>
  )
})

/** A row for a saved place. Only homes have a switch to share them. */
const MyLocationTile = observer(function MyLocationTile(
  props: Props & { place: GeoLocationTaggingModel },
) {
  const { place, controller } = props
  const { categoryid, locationlabel, address, isviewable } = place
  const isHome = categoryOf(categoryid) === 'home'
  return (
    <div className={styles.tile}>
      <Button onClick={() => find('Navigator').open('/viewEditAddLocationPage', { tag: place })}>
        <Drawing name={placeDrawing(categoryid)} size={50} />
        <span className={styles.words}>
          <b>{locationlabel}</b>
          <span>
            <bdi>{address}</bdi>
          </span>
          {isHome && (
            <span className={styles.small}>
              {t(isviewable ? 'location_shared' : 'location_not_shared')}
            </span>
          )}
        </span>
      </Button>
      {isHome && (
        <CustomSwitch
          value={isviewable}
          label={t('location_shared')}
          onToggle={() => controller.toggleViewable(place)}
        />
      )}
    </div>
  )
})

function FrequentTile({ place }: { place: KidsFrequentLocationModel }) {
  const { name, countVisit, address, latestVisit } = place
  const open = () => find('Navigator').open('/viewEditAddLocationPage', { frequentLocation: place })
  return (
    <div className={styles.tile}>
      <Button onClick={open}>
        <Drawing name="street" size={64} />
        <span className={styles.words}>
          <b>{t('count_visit', { '{user0}': name, '{count}': countVisit })}</b>
          <span>
            <bdi>{address}</bdi>
          </span>
          <span className={styles.small}>{prettyMonthDay(latestVisit)}</span>
        </span>
      </Button>
    </div>
  )
}
