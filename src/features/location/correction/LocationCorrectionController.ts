import { action, observableRef, reaction } from 'mobx'
import { Latest } from '@/core/Latest'
import { find } from '@/core/registry'
import { GeocoderUtils, type Address } from '@/platform/device/GeocoderUtils'
import type { LatLng } from '@/platform/map/LatLng'
import { StateController } from '@/ui/controllers/StateController'
import { SureWrite } from '@/ui/controllers/SureWrite'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { MapController } from '@/ui/map/MapController'

/** Lets the user correct the location by moving the map under a pin. */
export class LocationCorrectionController extends StateController {
  /** Undefined until the user has moved the map. */
  @observableRef accessor chosen: LatLng | undefined = undefined
  /** The address of the chosen point; empty until it has been looked up. */
  @observableRef accessor place: Address = {}

  private readonly lookups = new Latest()
  private readonly writes = new SureWrite()

  constructor(readonly mapController = new MapController()) {
    super()
    mapController.startAt(ownPlace())
  }

  /** Moves the map to the phone's position, which may arrive only now. */
  override onInit(): void {
    super.onInit()
    this.atClose(
      reaction(ownPlace, ({ latitude, longitude }) => {
        if (!this.chosen) void this.mapController.animateCamera(latitude, longitude)
      }),
      () => this.lookups.cancel(),
    )
  }

  @action updatePosition({ latitude, longitude }: LatLng, isByUser: boolean): void {
    if (!isByUser && !this.chosen) return
    this.chosen = { latitude, longitude, zoom: 0 }
    this.place = {}
    this.lookups.cancel()
  }

  async onCameraIdle(): Promise<void> {
    if (!this.chosen) return
    const isLatest = this.lookups.begin()
    const { latitude, longitude } = this.chosen
    const place = await GeocoderUtils.getPlace(latitude, longitude)
    if (isLatest()) this.keepPlace(place)
  }

  async onConfirmPress(): Promise<void> {
    const { chosen, place } = this
    if (!chosen) return
    const { street, administrativeArea: city, country } = place
    const correction = { ...chosen, address: street, city, country }
    const correct = () => find('ControlLocationService').updateDeviceGeolocation(correction)
    const entity = await Show.during(() => this.writes.send(correct, correct))
    if (!this.checkEntity(entity)) return
    ToastUtils.showToastSuccess(entity.message)
    await find('Navigator').backFrom('/locationCorrectionPage', chosen)
  }

  @action private keepPlace(place: Address): void {
    this.place = place
  }
}

function ownPlace(): LatLng {
  const { latitude, longitude } = find('ProfileController')
  return { latitude, longitude }
}
