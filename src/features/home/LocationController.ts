import { ChildrenOnMap } from '@/features/location/map/ChildrenOnMap'
import type { LatLng } from '@/platform/map/LatLng'
import { StateController } from '@/ui/controllers/StateController'

/** The full-screen map. It starts where the user tapped the home map. */
export class LocationController extends StateController {
  readonly childrenOnMap = new ChildrenOnMap(undefined, {
    closest: 20,
    padding: 50,
    nearestClosesList: true,
  })

  constructor(tapped?: LatLng) {
    super()
    if (tapped) this.childrenOnMap.map.startAt(tapped)
  }

  override onInit(): void {
    super.onInit()
    this.atClose(this.childrenOnMap.follow())
  }
}
