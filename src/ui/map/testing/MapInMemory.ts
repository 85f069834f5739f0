import type { LatLng } from '@/platform/map/LatLng'
import { MapController } from '../MapController'

type Marker = NonNullable<Parameters<MapController['addCustomMarker']>[3]>

/** A map without a display that records what it was told. */
export class MapInMemory extends MapController {
  readonly markers = new Map<string, Marker & { position: LatLng }>()
  /** The markers of each call to fit them. */
  readonly frames: string[][] = []
  readonly paths = new Map<string, LatLng[]>()
  readonly circles = new Set<string>()
  chosen?: string
  /** The last position to reveal. */
  revealed?: LatLng

  constructor() {
    super()
    this.map = {} as MapController['map']
  }

  tap(id: string): void {
    this.markers.get(id)!.onTap!()
  }

  override getMarkerList() {
    return [...this.markers].map(([id, { position }]) => ({ id, ...position }))
  }

  override addCustomMarker(
    ...[, position, id, marker]: Parameters<MapController['addCustomMarker']>
  ): void {
    this.markers.set(id, { ...marker, position })
  }

  override removeMarker(id: string): void {
    this.markers.delete(id)
  }

  override clearMarker(): void {
    this.markers.clear()
  }

  override addPolyline(_colour: string, id: string, points: LatLng[]): void {
    this.paths.set(id, points)
  }

  override clearPolylines(): void {
    this.paths.clear()
  }

  override addCircle(_middle: LatLng, _fill: string, id: string): void {
    this.circles.add(id)
  }

  override clearCircle(): void {
    this.circles.clear()
  }

  override async animateCamera(): Promise<void> {}

  override selectMarker(id?: string): void {
    this.chosen = id
  }

  override async reveal(position: LatLng): Promise<void> {
    this.revealed = position
  }

  override async moveCameraWithinBounds(ids: string[] = []): Promise<void> {
    this.frames.push(ids)
  }
}
