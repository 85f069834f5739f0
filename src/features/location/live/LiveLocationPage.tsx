import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { IonContent } from '@/ui/ionic/IonContent'
import { MapWidget } from '@/ui/map/MapWidget'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { ErrorBoundary } from '@/ui/states/ErrorBoundary'
import { OfflineBanner } from '@/ui/states/OfflineBanner'
import { ChildCard } from '../map/ChildCard'
import { LiveLocationController } from './LiveLocationController'

/** A map that follows one child's device live. */
export const LiveLocationPage = observer(function LiveLocationPage() {
  const device = useArgument('/liveLocationPage')
  const controller = useController(() => new LiveLocationController(device))
  const { mapController, selectedChild, showChildPanel } = controller
  return (
    <>
      <CustomAppBar title={t('locating')} />
      <IonContent scrollY={false} className="whole">
        <MapWidget
          controller={mapController}
          onTap={() => controller.onMapTap()}
          onMove={(_, isByUser) => controller.onMapMove(isByUser)}
          above={<OfflineBanner />}
          below={
            showChildPanel &&
            selectedChild && (
              <ErrorBoundary part="bubble">
                <ChildCard
                  child={selectedChild}
                  map={mapController}
                  hasAccuracy={selectedChild.watchInFocus}
                />
              </ErrorBoundary>
            )
          }
        />
      </IonContent>
    </>
  )
})
