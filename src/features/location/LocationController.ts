import { ChildrenOnMap } from '@/features/children/map/ChildrenOnMap'
import type { LatLng } from '@/platform/map/LatLng'
import { StateController } from '@/ui/controllers/StateController'

/** The full-screen map. It starts where the user tapped the home map. */
export class LocationController extends StateController {
  readonly childrenOnMap = new ChildrenOnMap(undefined, {
    closest: 20,
    padding: 50,
    nearestClosesList: true,
  })

  private stopFollowing?: () => void

  constructor(tapped?: LatLng) {
    super()
    if (tapped) this.childrenOnMap.map.startAt(tapped)
  }

  override onInit(): void {
    super.onInit()
    this.stopFollowing = this.childrenOnMap.follow()
  }

  override onClose(): void {
    super.onClose()
    this.stopFollowing?.()
  }
}
